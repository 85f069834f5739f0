import { afterAll, expect, inject, test } from 'vitest'
import { Documents } from './Documents'
import { isNoLine } from '../line/NoLine'

const cloudUrl = inject('cloudUrl')
const documents = new Documents({
  projectId: 'family',
  apiKey: 'none',
  appId: 'none',
  storageBucket: 'family',
  localHost: new URL(cloudUrl).host,
})
afterAll(() => documents.onClose())

test('an upload ends with its patience when the line carries nothing', async () => {
  const name = crypto.randomUUID()
  const fault = { on: 'files', do: 'silence', path: `/v0/b/family/o?name=${name}` }
  await fetch(`${cloudUrl}/control/faults`, { method: 'POST', body: JSON.stringify(fault) })
  const picture = new Blob(['frog'])
  const failure: unknown = await documents.putFile([name], picture, undefined, 500).catch((e) => e)
  expect(isNoLine(failure)).toBe(true)
  expect(await documents.putFile([`other ${name}`], picture, undefined, 5000)).toContain('http')
})
