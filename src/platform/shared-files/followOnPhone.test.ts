import { afterEach, expect, test, vi } from 'vitest'
import { follow } from './followOnPhone'
import type { SharedFiles } from './SharedFiles'

const phone = vi.hoisted(() => ({
  share: undefined as ((share: object) => void) | undefined,
  deleted: [] as string[],
}))

vi.mock('@capgo/capacitor-share-target', () => ({
  CapacitorShareTarget: {
    addListener: async (_: string, listener: typeof phone.share) => {
      phone.share = listener
      return { remove: async () => {} }
    },
  },
}))
vi.mock('@capacitor/filesystem', () => ({
  Filesystem: { deleteFile: async ({ path }: { path: string }) => phone.deleted.push(path) },
}))

afterEach(() => void vi.unstubAllGlobals())

test('shared files are read and their copies deleted, but never the other app’s originals', async () => {
  vi.stubGlobal('fetch', async (address: string) => {
    const path = decodeURIComponent(new URL(address, 'http://phone').pathname)
    if (!files.some(({ uri }) => uri.endsWith(path)) || path.includes('gone'))
      throw new Error('No such file')
    return new Response(address)
  })
  const told = new Promise<SharedFiles>((resolve) => follow(resolve))
  const mimeType = 'video/mp4'
  const files = [
    { uri: '/cache/film.mp4', name: 'film.mp4', mimeType },
    { uri: '/cache/gone.mp4', name: 'gone.mp4', mimeType },
    { uri: '/cache/film.mp4', name: 'film.mp4', mimeType },
    { uri: '/cache/50% off? #1.mp4', name: '50% off? #1.mp4', mimeType },
    { uri: 'content://other/7', name: 'kept.mp4', mimeType },
  ]
  phone.share!({ title: '', texts: [], files })
  const shared = await told
  expect(shared.files.map(({ name, type }) => [name, type])).toEqual([
    ['film.mp4', mimeType],
    ['50% off? #1.mp4', mimeType],
    ['kept.mp4', mimeType],
  ])
  expect(shared.unreadable).toEqual(['film.mp4', 'gone.mp4'])
  expect(phone.deleted.map((address) => decodeURIComponent(new URL(address).pathname))).toEqual([
    '/cache/film.mp4',
    '/cache/gone.mp4',
    '/cache/50% off? #1.mp4',
  ])
})
