import { anyText, nested, text } from '@/core/records/fields'
import { ifReadable } from '@/core/records/kinds'
import { record } from '@/core/records/record'
import { environment } from '@/platform/environment'

/** A GIF found by the search service. */
export interface Gif {
  id: string
  title: string
  /** Address of a small version for the list. */
  preview: string
  /** Height of the preview divided by its width. */
  ratio: number
  /** Address of the version to send. */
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
/** Characters. GIPHY refuses longer searches. */
const LONGEST = 50
const PATIENCE = 15_000

/** Finds popular GIFs if `words` is empty. The first page is 0. */
export async function findGifs(words: string, page: number): Promise<Gif[]> {
  const service = environment('GIF_SEARCH_URL').replace(/\/*$/, '/')
  const address = new URL(words ? 'search' : 'trending', service)
  address.search = String(
    new URLSearchParams({
      api_key: environment('GIPHY_API_KEY'),
      limit: String(PAGE),
      offset: String(page * PAGE),
      // Children use the search, too.
      rating: 'g',
      ...(words && { q: words.slice(0, LONGEST) }),
    }),
  )
  const response = await fetch(address, { signal: AbortSignal.timeout(PATIENCE) })
  if (!response.ok) throw new Error(`The GIF search responded with ${response.status}.`)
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
