import { anyText, nested, text } from '@/core/records/fields'
import { ifReadable } from '@/core/records/kinds'
import { record } from '@/core/records/record'
import { environment } from '@/platform/environment'

/** One moving picture of the search service. */
export interface Gif {
  id: string
  title: string
  /** Small, to choose from. */
  preview: string
  /** Of the preview: its height for a width of 1. */
  ratio: number
  /** What is sent. */
  address: string
}

const Rendition = record('Rendition', {
  url: text('url').required(),
  width: anyText('width').required(),
  height: anyText('height').required(),
})
const Renditions = record('Renditions', {
  small: nested(Rendition, 'fixed_width').required(),
  sent: nested(Rendition, 'downsized').required(),
})
const FoundGif = record('FoundGif', {
  id: text('id').required(),
  title: text('title').ifReadable().orElse(''),
  images: nested(Renditions, 'images').required(),
})

const PAGE = 24
const PATIENCE = 15_000

/** Without words come the ones that everybody sends now. The first page is 0. */
export async function findGifs(words: string, page: number): Promise<Gif[]> {
  const address = new URL(words ? 'search' : 'trending', environment('GIF_SEARCH_URL'))
  address.search = String(
    new URLSearchParams({
      api_key: environment('GIPHY_API_KEY'),
      limit: String(PAGE),
      offset: String(page * PAGE),
      // Children write here too.
      rating: 'g',
      ...(words && { q: words }),
    }),
  )
  const response = await fetch(address, { signal: AbortSignal.timeout(PATIENCE) })
  if (!response.ok) throw new Error(`The search answers with ${response.status}.`)
  const { data } = (await response.json()) as { data: unknown[] }
  return data.flatMap((found) => ifReadable(() => read(found)) ?? [])
}

function read(found: unknown): Gif {
  const { id, title, images } = FoundGif.fromJson(found)
  const { url: preview, width, height } = images.small
  return {
    id,
    title,
    preview,
    ratio: Number(height) / Number(width) || 1,
    address: images.sent.url,
  }
}
