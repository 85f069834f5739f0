import { prettyLines } from './prettyLines'

declare module '@/core/registry' {
  interface Registered {
    Logger: Logger
  }
}

export type Level = 'verbose' | 'debug' | 'info' | 'warning' | 'error' | 'fatal'

type Output = (level: Level, lines: string[]) => void

/** Writes what the app tells about itself. */
export class Logger {
  constructor(
    private readonly write: Output,
    /** Whether anybody reads such lines; who has much to tell asks first. */
    readonly isRead: (level: Level) => boolean = () => true,
  ) {}

  log(level: Level, message: unknown, error?: unknown): void {
    if (this.isRead(level)) this.write(level, prettyLines(level, message, error))
  }
}
