import { formatPattern } from '@/core/dates/datePattern'
import { find } from '@/core/registry'
import type { Box } from '@/platform/boxes/Box'
import { accountBox } from '@/platform/boxes/HiveHelper'

const screentimeBox = accountBox<number | string>('screentime')
const TOTAL = 'total_screen_time'
const UPLOAD_DATE = 'upload_date'

/** Adds up the time that the app is looked at, and tells the server once a day. */
export class ScreenTime {
  private foregroundSince?: number
  private uploading?: Promise<void>

  begin(): void {
    this.foregroundSince = performance.now()
  }

  async saveScreenTime(): Promise<void> {
    if (this.foregroundSince === undefined) return
    const seconds = Math.floor((performance.now() - this.foregroundSince) / 1000)
    this.foregroundSince = undefined
    const box = await find('HiveHelper').getBox(screentimeBox)
    await box.put(TOTAL, totalIn(box) + seconds)
  }

  /** Coming back to the app while an upload runs doesn't send the same time again. */
  checkScreenTimeUpload(): Promise<void> {
    this.uploading ??= this.upload().finally(() => (this.uploading = undefined))
    return this.uploading
  }

  /** A refused upload keeps the total for the next time. */
  private async upload(): Promise<void> {
    const box = await find('HiveHelper').getBox(screentimeBox)
    const today = formatPattern(new Date(), 'dd/MM/yyyy')
    const total = totalIn(box)
    if (total === 0 || box.get(UPLOAD_DATE) === today) return
    const minutes = Math.floor(total / 60)
    const { success } = await find('ProfileService').updateScreenTime(minutes)
    if (!success) return
    // Time that was added during the upload isn't part of it.
    await box.put(TOTAL, Math.max(0, totalIn(box) - total))
    await box.put(UPLOAD_DATE, today)
  }
}

/** Earlier versions could store less than nothing. */
const totalIn = (box: Box<number | string>) => Math.max(0, Number(box.get(TOTAL) ?? 0))
