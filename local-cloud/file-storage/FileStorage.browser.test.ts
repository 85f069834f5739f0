import { deleteApp, initializeApp } from 'firebase/app'
import * as files from 'firebase/storage'
import { afterAll, expect, inject, it } from 'vitest'

const app = initializeApp({ projectId: 'family', storageBucket: 'family', apiKey: 'none' })
const storage = files.getStorage(app)
const { hostname, port } = new URL(inject('cloudUrl'))
files.connectStorageEmulator(storage, hostname, Number(port))
afterAll(() => deleteApp(app))

/** Contains every byte value, including line breaks and the dashes of boundaries. */
const bytes = (size: number) =>
  Uint8Array.from({ length: size }, (_, at) => (at * 7 + (at >> 8)) % 256)

/** Compares the bytes itself, since `expect` takes minutes for millions of them. */
async function holds(response: Response, expected: Uint8Array) {
  const content = new Uint8Array(await response.arrayBuffer())
  return content.length === expected.length && content.every((byte, at) => byte === expected[at])
}

it.each([
  ['a small file in one request', 3000],
  ['a large file in many chunks', 3_000_000],
])('keeps %s', async (_, size) => {
  const ref = files.ref(storage, `voice notes/שלום 👧 ${size}.m4a`)
  const content = bytes(size)
  const sent: number[] = []
  const task = files.uploadBytesResumable(ref, content, {
    contentType: 'audio/mp4',
    customMetadata: { from: 'אמא' },
  })
  task.on('state_changed', ({ bytesTransferred }) => sent.push(bytesTransferred))
  await task
  expect(sent.at(-1)).toBe(size)
  expect(await files.getMetadata(ref)).toMatchObject({
    size,
    contentType: 'audio/mp4',
    fullPath: ref.fullPath,
    customMetadata: { from: 'אמא' },
  })

  const address = await files.getDownloadURL(ref)
  const whole = await fetch(address)
  expect(whole.headers.get('content-type')).toBe('audio/mp4')
  expect(await holds(whole, content)).toBe(true)

  const ranges: [string, number, Uint8Array][] = [
    ['bytes=10-19', 206, content.slice(10, 20)],
    ['bytes=2990-', 206, content.slice(2990)],
    ['bytes=-5', 206, content.slice(-5)],
    [`bytes=${size}-`, 416, new Uint8Array()],
  ]
  for (const [range, status, expected] of ranges) {
    const part = await fetch(address, { headers: { range } })
    expect(part.status).toBe(status)
    expect(await holds(part, expected)).toBe(true)
  }
  const head = await fetch(address, { method: 'HEAD' })
  expect(head.headers.get('content-length')).toBe(String(size))
  expect((await fetch(`${address}x`)).status).toBe(403)

  await files.deleteObject(ref)
  await expect(files.getDownloadURL(ref)).rejects.toMatchObject({
    code: 'storage/object-not-found',
  })
  expect((await fetch(address)).status).toBe(404)
})
