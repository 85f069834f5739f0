import { find } from '@/core/registry'
import type { Level } from './Logger'

/** Writes all lines to the log file, and all but debug lines to the console. */
export function ConsoleOutput(level: Level, lines: string[]): void {
  if (isInConsole(level)) {
    // oxlint-disable-next-line no-console
    const print = level === 'error' || level === 'fatal' ? console.error : console.info
    print(lines.join('\n'))
  }
  for (const line of lines) find('LogToFile').writeToFile(line)
}

export function isLogRead(level: Level): boolean {
  return isInConsole(level) || find('LogToFile').enableLogToFile
}

const isInConsole = (level: Level) => level !== 'debug'
