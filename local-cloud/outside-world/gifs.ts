import { emojiPictures } from '../family/drawings/emoji'

const titles = ['hello', 'happy', 'love', 'wink', 'thanks', 'kiss', 'cool', 'wow', 'bored', 'tired']
const motions = [
  'type="rotate" values="-14 50 50;14 50 50;-14 50 50"',
  'type="translate" values="0 8;0 -14;0 8"',
  'type="translate" values="-12 0;12 0;-12 0"',
]
const colours = ['#F9F1FF', '#E8F6D8', '#FFF2CC', '#FFE3E6', '#E1F0FF']

/** The animated pictures that the GIF search finds: a few dancing faces. */
export const gifs = titles.map((title, index) => ({
  title,
  height: index % 3 === 1 ? 260 : 200,
  drawing: dancing(emojiPictures.N[index + 1]!, index),
}))

export function findGifs(address: string, query: Record<string, string>) {
  const offset = Number(query.offset ?? 0)
  const found = gifs.filter(({ title }) => title.includes(query.q?.toLowerCase() ?? ''))
  return {
    data: found.slice(offset, offset + Number(query.limit ?? 25)).map(({ title, height }) => {
      const picture = {
        url: `${address}/outside/gifs/${title}.svg`,
        width: '200',
        height: `${height}`,
      }
      return { id: title, title, images: { fixed_width: picture, downsized: picture } }
    }),
    pagination: { total_count: found.length, offset },
    meta: { status: 200, msg: 'OK' },
  }
}

function dancing(face: string, index: number): string {
  const height = index % 3 === 1 ? 130 : 100
  const picture = face.replace('width="200" height="200"', 'x="20" y="20" width="60" height="60"')
  return `<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 100 ${height}" width="200" height="${2 * height}"><rect width="100" height="${height}" fill="${colours[index % 5]}"/><g transform="translate(0 ${(height - 100) / 2})"><g><animateTransform attributeName="transform" ${motions[index % 3]} dur="0.9s" repeatCount="indefinite"/>${picture}</g></g></svg>`
}
