import { prettyLines } from './prettyLines'

declare module '@/core/registry' {
  interface Registered {
    Logger: Logger
  }
}

export type Level = 'verbose' | 'debug' | 'info' | 'warning' | 'error' | 'fatal'

type Output = (level: Level, lines: string[]) => void

/** Writes the app's log. */
export class Logger {
  constructor(
    private readonly write: Output,
    /** Whether lines of this level are written anywhere. Check it before formatting something long. */
    readonly isRead: (level: Level) => boolean = () => true,
  ) {}

  log(level: Level, message: unknown, error?: unknown): void {
    if (this.isRead(level)) this.write(level, prettyLines(level, message, error))
  }
}
