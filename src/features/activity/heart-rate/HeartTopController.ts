import { addDays } from 'date-fns'
import { action, computed, observable, observableRef } from 'mobx'
import { clockTime } from '@/core/dates/clockTime'
import { dateOnly } from '@/core/dates/DateTimeX'
import { localForm } from '@/core/dates/localForm'
import { momentOf } from '@/core/dates/momentOf'
import { Latest } from '@/core/Latest'
import { find } from '@/core/registry'
import { t } from '@/core/texts/translations'
import { heartRatePath } from '@/platform/documents/paths'
import { StateController } from '@/ui/controllers/StateController'
import { ToastUtils } from '@/ui/dialogs/ToastUtils'
import { recentDays } from '../calendar'
import type { ChartData } from '../charts/FlLineChart'
import type { HeartLineModel } from '../records/HeartLineModel'

const DAYS = 10
/** ms between the last tap on an arrow and loading the day. */
const TIME_TO_SETTLE = 800
/** ms to wait at most for a reading. */
const PATIENCE = 60_000
/** ms by which a reading's time may differ from now. Others belong to an earlier request. */
const FRESH_FOR = 10_000

/** A child's current heart rate, and the readings of one day. */
export class HeartTopController extends StateController {
  /** The last reading in beats per minute, or 0 if there is none. */
  @observable accessor bpm = 0
  @observable accessor isDetecting = false
  /** The day that the arrows have reached, as an index of `days`. 0 is today. */
  @observable accessor dateIndex = 0
  @observableRef accessor selectedDate: Date
  /** The readings of the selected day. Undefined until they are loaded. */
  @observableRef accessor heartLines: readonly HeartLineModel[] | undefined = undefined
  /** Whether loading the selected day has failed. */
  @observable accessor hasFailed = false

  readonly days = recentDays(DAYS)
  private readonly dayLoads = new Latest()
  private settling?: ReturnType<typeof setTimeout>
  private waiting?: ReturnType<typeof setTimeout>
  private stopFollowing?: () => void

  constructor(readonly imei: string) {
    super()
    this.selectedDate = this.days[0]!
  }

  override onInit(): void {
    super.onInit()
    void this.initData()
  }

  override onClose(): void {
    super.onClose()
    this.dayLoads.cancel()
    clearTimeout(this.settling)
    this.end()
  }

  override initData(): Promise<void> {
    return this.getHeartLineData()
  }

  @computed get displayDate(): string {
    const { selectedDate } = this
    const isToday = dateOnly(selectedDate) === dateOnly(new Date())
    return isToday ? t('today') : localForm(selectedDate, { month: 'short', day: 'numeric' })
  }

  @computed get points(): ChartData[] | undefined {
    return this.heartLines?.map(({ bpm = 0, createdat = '' }) => ({
      y: bpm,
      label: clockTime(momentOf(createdat) ?? new Date()),
    }))
  }

  /**
   * Goes one day back or forth. Counts from `dateIndex`, even if the calendar has chosen another day.
   */
  updateDateIndex(older: boolean): void {
    const index = this.dateIndex + (older ? 1 : -1)
    const day = this.days[index]
    if (!day) return
    this.showDay(day, index)
  }

  /** Shows a day. Without `index`, as from the calendar, the arrows keep their position. */
  @action showDay(day: Date, index = this.dateIndex): void {
    this.dateIndex = index
    this.selectedDate = day
    this.heartLines = undefined
    this.dayLoads.cancel()
    clearTimeout(this.settling)
    this.settling = setTimeout(() => void this.getHeartLineData(), TIME_TO_SETTLE)
  }

  async getHeartLineData(): Promise<void> {
    const isLatest = this.dayLoads.begin()
    const { imei, selectedDate: day } = this
    const service = find('ActivityService')
    const entity = await service.getHeartLineData(imei, dateOnly(day), dateOnly(addDays(day, 1)))
    if (!isLatest()) return
    this.showLines(this.checkEntity(entity) ? entity.dataList : undefined)
  }

  /** Asks the watch for a reading, which it writes to a separate document. */
  async detectHeartRate(): Promise<void> {
    if (this.isDetecting) return
    this.begin()
    const entity = await find('ActivityService').detectHeartRate(this.imei)
    if (this.isClosed) return
    if (!this.checkEntity(entity)) return this.giveUp()
    this.waiting = setTimeout(() => this.giveUp(), PATIENCE)
    this.stopFollowing = find('Documents').follow(heartRatePath(this.imei), ({ data }) => {
      const time = Number(data?.createdateunix) * 1000
      if (isFresh(time)) this.takeReading(Number(data?.bpm) || 0)
    })
  }

  @action private begin(): void {
    this.stopFollowing?.()
    this.isDetecting = true
    this.bpm = 0
  }

  /** Keeps following the document: later readings also count, until the next request. */
  @action private takeReading(bpm: number): void {
    clearTimeout(this.waiting)
    this.isDetecting = false
    this.bpm = bpm
    void this.getHeartLineData()
  }

  private giveUp(): void {
    this.end()
    ToastUtils.showToastAlert(t('request_time_out'))
  }

  @action private end(): void {
    clearTimeout(this.waiting)
    this.stopFollowing?.()
    this.stopFollowing = undefined
    this.isDetecting = false
  }

  @action private showLines(lines: readonly HeartLineModel[] | undefined): void {
    this.hasFailed = !lines
    if (lines) this.heartLines = lines
  }
}

/** Uses the network's time, since the phone's clock may be wrong. */
function isFresh(time: number): boolean {
  const age = find('NetworkTime').now() - time
  return age >= -FRESH_FOR && age < FRESH_FOR
}
