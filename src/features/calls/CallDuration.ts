import { action, computed, observable } from 'mobx'

const SECOND = 1000

/** Counts the seconds since the call was answered. */
export class CallDuration {
  @observable private accessor count = 0
  private startedAt = 0
  private timer?: ReturnType<typeof setInterval>

  start(): void {
    this.startedAt = performance.now()
    this.timer = setInterval(() => this.measure(), SECOND)
  }

  stop(): void {
    clearInterval(this.timer)
  }

  @computed get text(): string {
    return inHours(this.count)
  }

  @action private measure(): void {
    this.count = Math.floor((performance.now() - this.startedAt) / SECOND)
  }
}

/** "01:02:05" */
export function inHours(seconds: number): string {
  const parts = [seconds / 3600, seconds / 60, seconds].map((part) => Math.floor(part) % 60)
  return parts.map((part) => String(part).padStart(2, '0')).join(':')
}
