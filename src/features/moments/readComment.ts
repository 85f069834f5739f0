import { withPoint } from '@/core/decimal'

const EMOJI = 'emojiii:'
const SILENCE = 10

export type Comment =
  | { kind: 'voice'; url: string }
  | { kind: 'emoji'; urls: string[] }
  | { kind: 'text'; text: string }

/**
 * All three kinds of comment travel in one text, whose form tells them apart. Who only writes about an
 * address has written a text.
 */
export function readComment(body: string): Comment {
  if (isAddress(body) && body.includes('/voice/')) return { kind: 'voice', url: body }
  const urls = body.startsWith(EMOJI) ? body.slice(EMOJI.length).split(',') : []
  if (urls.length > 0 && urls.every(isAddress)) return { kind: 'emoji', urls }
  return { kind: 'text', text: body }
}

const isAddress = (text: string) => /^https?:\/\/\S+$/i.test(text)

export const emojiComment = (urls: readonly string[]): string => EMOJI + urls.join(',')

/** The sound levels of a voice comment. */
export const audiowavesOf = (levels: number[]): string => levels.map(withPoint).join(',')

/** Silence shows too, and so does what is no number. */
export function levelsOf(audiowaves = ''): number[] {
  const levels = audiowaves.trim()
  return levels ? levels.split(',').map((level) => Number(level) || SILENCE) : []
}
