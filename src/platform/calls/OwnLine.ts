import type { CallEvents } from './CallChannel'

/** In every lift a line breaks for a while; after so long it counts as lost. */
const PATIENCE = 10_000

/** Our own way to the channel. */
export class OwnLine {
  private patience?: ReturnType<typeof setTimeout>

  constructor(private readonly events: CallEvents) {}

  /** It isn't there yet. */
  expect(): void {
    this.patience ??= setTimeout(() => this.events.lineLost(), PATIENCE)
  }

  turn(isThere: boolean): void {
    if (isThere) this.close()
    else this.expect()
    this.events.lineTurned(isThere)
  }

  close(): void {
    clearTimeout(this.patience)
    this.patience = undefined
  }
}
