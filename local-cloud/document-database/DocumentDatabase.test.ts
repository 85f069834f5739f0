import { createServer } from 'node:http'
import type { AddressInfo } from 'node:net'
import { afterEach, beforeEach, expect, it } from 'vitest'
import { DocumentDatabase } from './DocumentDatabase'
import { DocumentStore } from './DocumentStore'

const database = 'projects/p/databases/(default)'
const increment = {
  writes: [
    {
      update: { name: `${database}/documents/a/b` },
      updateMask: { fieldPaths: [] },
      updateTransforms: [{ fieldPath: 'n', increment: { integerValue: '1' } }],
    },
  ],
}

let store: DocumentStore
let address: string
let stop: () => void

beforeEach(async () => {
  store = new DocumentStore()
  const documents = new DocumentDatabase(store, { journal: { add: () => undefined } })
  const server = createServer((request, response) => documents.handle(request, response))
  await new Promise<void>((resolve) => server.listen(0, '127.0.0.1', resolve))
  address = `http://127.0.0.1:${(server.address() as AddressInfo).port}/google.firestore.v1.Firestore`
  stop = () => {
    documents.close()
    server.closeAllConnections()
    server.close()
  }
})
afterEach(() => stop())

async function post(channel: string, offset: number, ...messages: object[]) {
  const form = new URLSearchParams({ count: String(messages.length), ofs: String(offset) })
  for (const [at, message] of messages.entries()) {
    form.set(`req${at}___data__`, JSON.stringify(message))
  }
  const response = await fetch(`${address}/${channel}`, { method: 'POST', body: form })
  return { id: response.headers.get('x-http-session-id'), status: response.status }
}

/** One long poll: returns the numbered messages that the client hasn't received. */
async function poll(channel: string, seen: number): Promise<[number, [object]][]> {
  const response = await fetch(`${address}/${channel}&RID=rpc&CI=1&AID=${seen}`)
  const frames = await response.text()
  return JSON.parse(frames.slice(frames.indexOf('\n'))) as [number, [object]][]
}

it('applies a message once, even if the client sends it again after a broken connection', async () => {
  const { id } = await post('Write/channel?VER=8', 0, { database })
  const channel = `Write/channel?SID=${id}`
  await post(channel, 1, increment)
  await post(channel, 1, increment, increment)
  expect(store.get(['a', 'b'])).toEqual({ n: 2 })

  expect((await poll(channel, 0)).map(([number]) => number)).toEqual([1, 2, 3])
  expect((await poll(channel, 2)).map(([number]) => number)).toEqual([3])
})

it('ignores the writes after a refused one, which the client sends again in a new stream', async () => {
  const { id } = await post('Write/channel?VER=8', 0, { database })
  const update = { name: `${database}/documents/no/where` }
  const refused = { writes: [{ update, currentDocument: { exists: true } }] }
  await post(`Write/channel?SID=${id}`, 1, refused, increment)
  expect(store.get(['a', 'b'])).toBeUndefined()
  const [, answer] = await poll(`Write/channel?SID=${id}`, 0)
  expect(answer).toMatchObject([2, [{ error: { status: 'NOT_FOUND' } }]])
})

it('forgets a session that the client has ended', async () => {
  const { id } = await post('Listen/channel?VER=8', 0)
  const channel = `Listen/channel?SID=${id}`
  await post(`${channel}&TYPE=terminate`, 0)
  expect(await post(channel, 0)).toMatchObject({ status: 400 })
})
