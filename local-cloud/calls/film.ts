import { readFileSync } from 'node:fs'
import { ALL_FORMATS, BufferSource, EncodedPacketSink, Input } from 'mediabunny'
import { RtpHeader, RtpPacket } from 'werift'

export type Kind = 'audio' | 'video'

interface Piece {
  kind: Kind
  data: Buffer
  /** Seconds from the video's start. */
  at: number
}

const rates = { audio: 48_000, video: 90_000 }
/** Bytes of video in one packet. */
const LARGEST = 1100
/** Seconds that the last packet plays. */
const LAST_SOUND = 0.02

let pieces: Promise<Piece[]> | undefined

/** Sends a small video in a loop, without encoding it again. Resolves to the function that stops it. */
export async function playFilm(send: (kind: Kind, packet: RtpPacket) => void): Promise<() => void> {
  const film = await (pieces ??= readFilm())
  const length = film.at(-1)!.at + LAST_SOUND
  const start = performance.now()
  const counts = { audio: 0, video: 0 }
  let next = 0
  const timer = setInterval(() => {
    const now = (performance.now() - start) / 1000
    for (;;) {
      const { kind, data, at } = film[next % film.length]!
      const due = at + Math.floor(next / film.length) * length
      if (due > now) return
      for (const [payload, isLast] of kind === 'video' ? partsOf(data) : [[data, false] as const]) {
        const header = new RtpHeader({
          sequenceNumber: counts[kind]++ & 0xffff,
          timestamp: Math.floor(due * rates[kind]) >>> 0,
          marker: isLast,
          payloadType: 96,
        })
        send(kind, new RtpPacket(header, payload))
      }
      next++
    }
  }, 15)
  return () => clearInterval(timer)
}

async function readFilm(): Promise<Piece[]> {
  const file = readFileSync(new URL('film.webm', import.meta.url))
  const film = new Input({ source: new BufferSource(file), formats: ALL_FORMATS })
  const found: Piece[] = []
  for (const track of await film.getTracks())
    for await (const { data, timestamp } of new EncodedPacketSink(track).packets())
      found.push({ kind: track.type as Kind, data: Buffer.from(data), at: timestamp })
  return found.toSorted((a, b) => a.at - b.at)
}

/** Splits a VP8 frame into packets. The byte before each part says whether it is the first. */
function partsOf(picture: Buffer): [payload: Buffer, isLast: boolean][] {
  const starts = Array.from(
    { length: Math.ceil(picture.length / LARGEST) },
    (_, index) => index * LARGEST,
  )
  return starts.map((start) => [
    Buffer.concat([Buffer.of(start === 0 ? 0x10 : 0), picture.subarray(start, start + LARGEST)]),
    start + LARGEST >= picture.length,
  ])
}
