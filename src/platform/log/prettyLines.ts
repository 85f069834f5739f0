import { formatPattern } from '@/core/dates/datePattern'
import type { Level } from './Logger'

const WIDTH = 119
const TOP = `┌${'─'.repeat(WIDTH)}`
const MIDDLE = `├${'┄'.repeat(WIDTH)}`
const BOTTOM = `└${'─'.repeat(WIDTH)}`

const SIGNS: Record<Level, string> = {
  verbose: '',
  debug: '🐛 ',
  info: '💡 ',
  warning: '⚠️ ',
  error: '⛔ ',
  fatal: '👾 ',
}

const FRAMES_OF_ERROR = 8

/** One event as a framed block: the error, where it happened, and the message. */
export function prettyLines(level: Level, message: unknown, error?: unknown): string[] {
  const sections = [
    ...(error === undefined ? [] : errorLines(error)),
    ...(level === 'debug' ? [[formatPattern(new Date(), 'HH:mm:ss.SSS')]] : []),
    textOf(message)
      .split('\n')
      .map((line) => SIGNS[level] + line),
  ]
  const framed = sections.map((lines) => lines.map((line) => `│ ${line}`))
  return [TOP, ...framed.flatMap((lines, index) => (index ? [MIDDLE, ...lines] : lines)), BOTTOM]
}

function errorLines(error: unknown): string[][] {
  if (!(error instanceof Error)) return [[textOf(error)]]
  const frames = error.stack?.split('\n').filter((line) => line.trim().startsWith('at ')) ?? []
  const text = [`${error.name}: ${error.message}`]
  return frames.length > 0 ? [text, frames.slice(0, FRAMES_OF_ERROR)] : [text]
}

function textOf(value: unknown): string {
  return typeof value === 'string' ? value : (JSON.stringify(value, null, 2) ?? 'null')
}
