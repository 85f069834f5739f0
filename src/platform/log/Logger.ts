declare module '@/core/registry' {
  interface Registered {
    Logger: Logger
  }
}

export type Level = 'verbose' | 'debug' | 'info' | 'warning' | 'error' | 'fatal'

/** Writes what the app tells about itself. */
export class Logger {
  constructor(private readonly write: (level: Level, lines: string[]) => void) {}

  log(level: Level, message: unknown, error?: unknown): void {
    const lines = (typeof message === 'string' ? message : JSON.stringify(message, null, 2)).split(
      '\n',
    )
    this.write(level, error === undefined ? lines : [describe(error), ...lines])
  }
}

function describe(error: unknown): string {
  return error instanceof Error ? (error.stack ?? error.message) : JSON.stringify(error)
}
