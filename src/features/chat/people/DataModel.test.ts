import 'fake-indexeddb/auto'
import { autorun } from 'mobx'
import { expect, test, vi } from 'vitest'
import { provide } from '@/core/registry'
import type { Documents } from '@/platform/documents/Documents'
import { chatsWithPath, userPath } from '@/platform/documents/paths'
import { DataModel } from './DataModel'

test('the documents of chat partners are followed only while somebody observes them', async () => {
  const documents = new Map(
    Object.entries({
      [userPath('anna').join()]: { phone: 'anna' },
      [chatsWithPath('anna').join()]: { ben: 1, mia: 2 },
      [userPath('ben').join()]: { phone: 'ben' },
      [userPath('mia').join()]: { phone: 'mia' },
    }),
  )
  const followed = new Set<string>()
  const follow: Documents['follow'] = (path, tell) => {
    const id = path.join()
    followed.add(id)
    tell({ id, data: documents.get(id), isFromServer: true, hasPendingWrites: false })
    return () => void followed.delete(id)
  }
  provide('Documents', () => ({ follow }) as Documents)
  const model = new DataModel('anna')
  model.onInit()
  await vi.waitFor(() => expect(model.loaded).toBe(true))
  expect(followed.size).toBe(2)

  let seen: unknown[] = []
  const stop = autorun(() => (seen = [...model.userData.values()]))
  const partners = [
    { phone: 'ben', chatStatus: 1 },
    { phone: 'mia', chatStatus: 2 },
  ]
  await vi.waitFor(() => expect(seen).toEqual(partners))
  stop()
  expect(followed.size).toBe(2)
  model.onClose()
  expect(followed.size).toBe(0)
})
