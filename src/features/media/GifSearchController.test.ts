import { beforeEach, expect, test, vi } from 'vitest'
import { GifSearchController } from './GifSearchController'

const findGifs = vi.hoisted(() => vi.fn<(words: string, page: number) => Promise<object[]>>())
vi.mock('./findGifs', () => ({ findGifs }))
beforeEach(() => {
  findGifs.mockReset().mockImplementation(async (_, page) => [{ id: String(page) }])
})

test('scrolling to the end requests the next page only once', async () => {
  const search = new GifSearchController()
  await search.initData()
  await Promise.all([search.loadMore(), search.loadMore(), search.loadMore()])
  await search.loadMore()
  expect(findGifs.mock.calls.map(([, page]) => page)).toEqual([0, 1, 2])
})

test('a request that never settles doesn’t block later searches', async () => {
  const search = new GifSearchController()
  await search.initData()
  findGifs.mockReturnValueOnce(new Promise(() => {}))
  void search.loadMore()
  await search.initData()
  await search.loadMore()
  expect(search.gifs).toHaveLength(2)
})

test('a refused page is requested again only after a pause, and a new search at once', async () => {
  vi.useFakeTimers()
  const search = new GifSearchController()
  await search.initData()
  findGifs.mockClear()
  findGifs.mockRejectedValue(new Error('The GIF search responded with 429.'))
  void search.loadMore()
  await vi.advanceTimersByTimeAsync(1000)
  void search.loadMore()
  expect(findGifs).toHaveBeenCalledTimes(1)
  await vi.advanceTimersByTimeAsync(5000)
  void search.loadMore()
  expect(findGifs).toHaveBeenCalledTimes(2)
  void search.initData()
  expect(findGifs).toHaveBeenCalledTimes(3)
})
