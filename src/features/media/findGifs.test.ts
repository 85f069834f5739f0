import { beforeEach, expect, test, vi } from 'vitest'
import { setEnvironment } from '@/platform/environment'
import { findGifs } from './findGifs'

beforeEach(() => setEnvironment('GIF_SEARCH_URL=https://gifs.test/'))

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

test.each(['https://gifs.test/v1/gifs', 'https://gifs.test/v1/gifs/'])(
  'a long search is shortened to what the service at %s accepts',
  async (service) => {
    setEnvironment(`GIF_SEARCH_URL=${service}`)
    const ask = vi.fn<typeof fetch>(async () => Response.json({ data: [] }))
    vi.stubGlobal('fetch', ask)
    await findGifs('a'.repeat(60), 1)
    const { pathname, searchParams } = ask.mock.lastCall![0] as URL
    expect(pathname).toBe('/v1/gifs/search')
    expect(searchParams.get('q')).toHaveLength(50)
  },
)
