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

interface Rendition {
  url: string
  width: string
  height: string
}

interface Answer {
  data: { id: string; title?: string; images: { fixed_width: Rendition; downsized: Rendition } }[]
}

const PAGE = 24
const PATIENCE = 15_000

/** Without words come the ones that everybody sends now. */
export async function findGifs(words: string, offset: number): Promise<Gif[]> {
  const address = new URL(words ? 'search' : 'trending', environment('GIF_SEARCH_URL'))
  address.search = String(
    new URLSearchParams({
      api_key: environment('GIPHY_API_KEY'),
      limit: String(PAGE),
      offset: String(offset),
      // Children write here too.
      rating: 'g',
      ...(words && { q: words }),
    }),
  )
  const response = await fetch(address, { signal: AbortSignal.timeout(PATIENCE) })
  if (!response.ok) throw new Error(`The search answers with ${response.status}.`)
  const { data } = (await response.json()) as Answer
  return data.map(({ id, title = '', images: { fixed_width: small, downsized } }) => ({
    id,
    title,
    preview: small.url,
    ratio: Number(small.height) / Number(small.width) || 1,
    address: downsized.url,
  }))
}
