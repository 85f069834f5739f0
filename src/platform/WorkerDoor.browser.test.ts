import { expect, test } from 'vitest'
import type { MessageFiles } from './messages/messageWorker'
import { WorkerDoor } from './WorkerDoor'

test('a worker that does not start rejects, and the next request tries again', async () => {
  const attempts: string[] = []
  const door = new WorkerDoor<MessageFiles>(
    () => {
      const isBroken = attempts.length < 4
      attempts.push(isBroken ? 'broken' : 'good')
      return isBroken
        ? new Worker('data:text/javascript,throw new Error("No memory")')
        : new Worker(new URL('./messages/messageWorker.ts', import.meta.url), { type: 'module' })
    },
    (files) => files.greet(),
  )
  await expect(door.open()).rejects.toThrow('No memory')
  await (await door.open()).greet()
  expect(attempts).toEqual(['broken', 'broken', 'broken', 'broken', 'good'])
  door.close()
})
