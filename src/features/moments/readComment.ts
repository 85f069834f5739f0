import { withPoint } from '@/core/decimal'

const EMOJI = 'emojiii:'

export type Comment =
  | { kind: 'voice'; url: string }
  | { kind: 'emoji'; urls: string[] }
  | { kind: 'text'; text: string }

/** All three kinds of comment travel in one text, whose form tells them apart. */
export function readComment(body: string): Comment {
  if (body.includes('/voice/')) return { kind: 'voice', url: body }
  if (!body.startsWith(EMOJI)) return { kind: 'text', text: body }
  const [, urls = ''] = body.split('iii:')
  return { kind: 'emoji', urls: urls.split(',') }
}

export const emojiComment = (urls: string[]): string => EMOJI + urls.join(',')

/** The sound levels of a voice comment. */
export const audiowavesOf = (levels: number[]): string => levels.map(withPoint).join(',')

export const levelsOf = (audiowaves: string): number[] => audiowaves.trim().split(',').map(Number)
