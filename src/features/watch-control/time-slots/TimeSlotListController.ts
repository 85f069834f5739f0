import { action } from 'mobx'
import type { ResponseEntity } from '@/platform/http/ResponseEntity'
import { SettingListController } from '../setting-list/SettingListController'

export interface TimeSlot {
  id?: number
  label?: string
  isactive?: boolean
}

export interface SlotSwitch {
  id: number
  imei: string
  label: string
  isactive: boolean
}

/** What a watch does at set times of the week, each of which can be switched off. */
export abstract class TimeSlotListController<T extends TimeSlot> extends SettingListController<T> {
  protected abstract change(slot: SlotSwitch): Promise<ResponseEntity<unknown>>

  /** The switch moves at once, and goes back when the server refuses. */
  async toggleActive({ id = 0, label = '' }: T, isactive: boolean): Promise<void> {
    const before = this.list
    const shown = before.map((slot) => (slot.id === id ? { ...slot, isactive } : slot))
    this.show(shown)
    const isTaken = await this.changeAndReload(
      () => this.change({ id, imei: this.imei, label, isactive }),
      (list) => list.some((slot) => slot.id === id && slot.isactive === isactive),
    )
    // Unless the server has told meanwhile how it is.
    if (!isTaken && this.list === shown) this.show(before)
  }

  @action private show(list: readonly T[]): void {
    this.list = list
  }
}
