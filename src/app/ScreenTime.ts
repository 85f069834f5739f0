import { formatPattern } from '@/core/dates/datePattern'
import { find } from '@/core/registry'
import { accountBox } from '@/platform/boxes/HiveHelper'

const screentimeBox = accountBox<number | string>('screentime')
const TOTAL = 'total_screen_time'
const UPLOAD_DATE = 'upload_date'

/** Adds up the time that the app is looked at, and tells the server once a day. */
export class ScreenTime {
  private foregroundSince?: number

  begin(): void {
    this.foregroundSince = Date.now()
  }

  async saveScreenTime(): Promise<void> {
    if (this.foregroundSince === undefined) return
    const seconds = Math.floor((Date.now() - this.foregroundSince) / 1000)
    this.foregroundSince = undefined
    const box = await find('HiveHelper').getBox(screentimeBox)
    await box.put(TOTAL, Number(box.get(TOTAL) ?? 0) + seconds)
  }

  /** A refused upload keeps the total for the next time. */
  async checkScreenTimeUpload(): Promise<void> {
    const box = await find('HiveHelper').getBox(screentimeBox)
    const today = formatPattern(new Date(), 'dd/MM/yyyy')
    const total = Number(box.get(TOTAL) ?? 0)
    if (total <= 0 || box.get(UPLOAD_DATE) === today) return
    const minutes = Math.floor(total / 60)
    const { success } = await find('ProfileService').updateScreenTime(minutes)
    if (!success) return
    // Time that was added during the upload isn't part of it.
    await box.put(TOTAL, Number(box.get(TOTAL) ?? 0) - total)
    await box.put(UPLOAD_DATE, today)
  }
}
