/** The latitude as a camera writes it: 1° 17′ 24″, each as a fraction. */
const latitude = [1, 1, 17, 1, 24, 1]

/** Adds the metadata of a phone that was held upright to a JPEG: its rotation and its place. */
export function withNotes(jpeg: Uint8Array): Uint8Array<ArrayBuffer> {
  const notes = [
    [0x4949, 0x2a, [8]],
    [2, [0x0112, 3, [1], 6, 0], [0x8825, 4, [1], [38]], [0]],
    [2, [1, 2, [2], 0x4e, 0], [2, 5, [3], [68]], [0], latitude.map((number) => [number])],
  ]
  const text = new TextEncoder().encode('Exif\0\0')
  const content = [...text, ...notes.flatMap(bytesOf)]
  const length = content.length + 2
  const start = [0xff, 0xd8, 0xff, 0xe1, length >> 8, length & 0xff]
  return new Uint8Array([...start, ...content, ...jpeg.subarray(2)])
}

type Numbers = number | Numbers[]

/** Two bytes for a number, and four for one that stands alone in its list. */
function bytesOf(value: Numbers): number[] {
  if (typeof value === 'number') return [value & 0xff, value >> 8]
  const [only] = value
  if (value.length === 1 && typeof only === 'number') return [...bytesOf(only), 0, 0]
  return value.flatMap(bytesOf)
}
