import type { Level } from './Logger'

const quiet: Level[] = ['debug']

export function writeToConsole(level: Level, lines: string[]): void {
  if (quiet.includes(level)) return
  // oxlint-disable-next-line no-console
  const write = level === 'error' || level === 'fatal' ? console.error : console.info
  write(lines.join('\n'))
}
