import { crc32 } from 'node:zlib'

/** One shape of an animation. The drawing is 200 px wide and high, with 0, 0 in its middle. */
export type Shape = object

interface Motion {
  turn?: number[]
  size?: number[]
  /** Vertical positions. */
  height?: number[]
}

const FRAMES = 30

/** Makes the animation file that the app plays. The first shape is on top. */
export function animationFile(shapes: Shape[], motion: Motion): Buffer {
  return archive({
    'manifest.json': { version: '1.0', generator: 'local cloud', animations: [{ id: 'emoji' }] },
    'animations/emoji.json': animation(shapes, motion),
  })
}

export const ellipse = (position: number[], size: number[], colour: string) =>
  group({ ty: 'el', p: still(position), s: still(size) }, filled(colour))

export const star = (points: number, outer: number, inner: number, colour: string) =>
  group(
    {
      ty: 'sr',
      sy: 1,
      pt: still(points),
      p: still([0, 0]),
      r: still(0),
      or: still(outer),
      ir: still(inner),
      os: still(0),
      is: still(0),
    },
    filled(colour),
  )

/**
 * A point of an outline and the direction in which the curve leaves it. The curve arrives in the same
 * direction, except at a corner, which has another one for this.
 */
type Point = [x: number, y: number, dx: number, dy: number, cornerX?: number, cornerY?: number]

export const curve = (points: Point[], colour: string) =>
  group(outline(points, false), {
    ty: 'st',
    c: still(partsOf(colour)),
    o: still(100),
    w: still(12),
    lc: 2,
    lj: 2,
  })

export const area = (points: Point[], colour: string) =>
  group(outline(points, true), filled(colour))

const outline = (points: Point[], c: boolean) => ({
  ty: 'sh',
  ks: still({
    c,
    v: points.map(([x, y]) => [x, y]),
    o: points.map(([, , dx, dy]) => [dx, dy]),
    i: points.map(([, , dx, dy, cornerX = -dx, cornerY = -dy]) => [cornerX, cornerY]),
  }),
})

const still = (k: unknown) => ({ a: 0, k })

/** Moves from value to value and slows down at each. */
const moving = (values: number[][]) => ({
  a: 1,
  k: values.map((s, index) => ({
    t: (index * FRAMES) / (values.length - 1),
    s,
    i: { x: [0.5], y: [1] },
    o: { x: [0.5], y: [0] },
  })),
})

const group = (...parts: object[]) => ({
  ty: 'gr',
  it: [
    ...parts,
    {
      ty: 'tr',
      p: still([0, 0]),
      a: still([0, 0]),
      s: still([100, 100]),
      r: still(0),
      o: still(100),
    },
  ],
})

const filled = (colour: string) => ({ ty: 'fl', c: still(partsOf(colour)), o: still(100) })

const partsOf = (colour: string) => [
  ...[1, 3, 5].map((start) => parseInt(colour.slice(start, start + 2), 16) / 255),
  1,
]

const animation = (shapes: Shape[], { turn, size, height }: Motion) => ({
  v: '5.7.0',
  fr: FRAMES,
  ip: 0,
  op: FRAMES,
  w: 200,
  h: 200,
  nm: 'emoji',
  ddd: 0,
  assets: [],
  layers: [
    {
      ddd: 0,
      ind: 1,
      ty: 4,
      nm: 'emoji',
      ip: 0,
      op: FRAMES,
      st: 0,
      bm: 0,
      ks: {
        o: still(100),
        r: turn ? moving(turn.map((degrees) => [degrees])) : still(0),
        p: height ? moving(height.map((up) => [100, 100 - up, 0])) : still([100, 100, 0]),
        a: still([0, 0, 0]),
        s: size ? moving(size.map((percent) => [percent, percent, 100])) : still([100, 100, 100]),
      },
      shapes,
    },
  ],
})

/** A ZIP archive of JSON files, without compression. */
function archive(files: Record<string, object>): Buffer {
  const contents: Buffer[] = []
  const entries: Buffer[] = []
  let offset = 0
  for (const [path, json] of Object.entries(files)) {
    const name = Buffer.from(path)
    const content = Buffer.from(JSON.stringify(json))
    // Version, flags, method, time, date, checksum, both sizes, length of the name, no extras.
    const details = Buffer.alloc(26)
    details.writeUInt16LE(20)
    details.writeUInt16LE(0x21, 8)
    details.writeUInt32LE(crc32(content), 10)
    details.writeUInt32LE(content.length, 14)
    details.writeUInt32LE(content.length, 18)
    details.writeUInt16LE(name.length, 22)
    const place = Buffer.alloc(14)
    place.writeUInt32LE(offset, 10)
    contents.push(Buffer.from('PK\x03\x04'), details, name, content)
    entries.push(Buffer.from('PK\x01\x02\x14\x00'), details, place, name)
    offset += 4 + details.length + name.length + content.length
  }
  const directory = Buffer.concat(entries)
  const end = Buffer.alloc(18)
  const count = Object.keys(files).length
  end.writeUInt16LE(count, 4)
  end.writeUInt16LE(count, 6)
  end.writeUInt32LE(directory.length, 8)
  end.writeUInt32LE(offset, 12)
  return Buffer.concat([...contents, directory, Buffer.from('PK\x05\x06'), end])
}
