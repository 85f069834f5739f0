import { afterEach, expect, test, vi } from 'vitest'
import { findGifs } from './findGifs'

vi.mock('@/platform/environment', () => ({ environment: () => 'https://gifs.test/' }))

afterEach(() => void vi.unstubAllGlobals())

test('results that can’t be read are left out', async () => {
  const picture = { url: 'https://gifs.test/cat.gif', width: '200', height: '100' }
  const images = { fixed_width: picture, downsized: picture }
  const data = [{ id: 'cat', images }, { id: 'dog', images: {} }, null, { id: 'owl', images }]
  vi.stubGlobal('fetch', async () => Response.json({ data }))
  expect((await findGifs('', 0)).map(({ id, ratio }) => [id, ratio])).toEqual([
    ['cat', 0.5],
    ['owl', 0.5],
  ])
})
