import { formatPattern } from '@/core/dates/datePattern'
import { find } from '@/core/registry'
import type { Box } from '@/platform/boxes/Box'
import { accountBox } from '@/platform/boxes/HiveHelper'

const screentimeBox = accountBox<number | string>('screentime')
const TOTAL = 'total_screen_time'
const UPLOAD_DATE = 'upload_date'

/** Measures the time that the app is on screen, and uploads it once a day. */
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

  /** Returning to the app during an upload doesn't send the same time twice. */
  checkScreenTimeUpload(): Promise<void> {
    this.uploading ??= this.upload().finally(() => (this.uploading = undefined))
    return this.uploading
  }

  /** After a refused upload, the total stays for the next one. */
  private async upload(): Promise<void> {
    const box = await find('HiveHelper').getBox(screentimeBox)
    const today = formatPattern(new Date(), 'dd/MM/yyyy')
    const total = totalIn(box)
    if (total === 0 || box.get(UPLOAD_DATE) === today) return
    const minutes = Math.floor(total / 60)
    const { success } = await find('ProfileService').updateScreenTime(minutes)
    if (!success) return
    // Keeps the time added during the upload.
    await box.put(TOTAL, Math.max(0, totalIn(box) - total))
    await box.put(UPLOAD_DATE, today)
  }
}

/** Earlier versions could store negative totals. */
const totalIn = (box: Box<number | string>) => Math.max(0, Number(box.get(TOTAL) ?? 0))
