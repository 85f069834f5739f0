import { withPoint } from '@/core/decimal'

const EMOJI = 'emojiii:'
const SILENCE = 10

/** No comment shows more, or a malformed one could freeze the feed. */
export const MOST_EMOJI = 5
export const MOST_WAVES = 13

export type Comment =
  | { kind: 'voice'; url: string }
  | { kind: 'emoji'; urls: string[] }
  | { kind: 'text'; text: string }

/**
 * Finds out the kind of a comment from its text: a voice comment is a single address, an emoji comment
 * a list of them. A sentence that contains an address is text.
 */
export function readComment(body: string): Comment {
  if (isAddress(body) && body.includes('/voice/')) return { kind: 'voice', url: body }
  const urls = body.startsWith(EMOJI) ? body.slice(EMOJI.length).split(',', MOST_EMOJI) : []
  if (urls.length > 0 && urls.every(isAddress)) return { kind: 'emoji', urls }
  return { kind: 'text', text: body }
}

const isAddress = (text: string) => /^https?:\/\/\S+$/i.test(text)

export const emojiComment = (urls: readonly string[]): string => EMOJI + urls.join(',')

/** The sound levels of a voice comment. */
export const audiowavesOf = (levels: number[]): string => levels.map(withPoint).join(',')

/** Silence gets a low bar, and so does anything that isn't a number. */
export function levelsOf(audiowaves = ''): number[] {
  const levels = audiowaves.trim()
  return levels ? levels.split(',', MOST_WAVES).map((level) => Number(level) || SILENCE) : []
}
