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
    this.showSwitch(id, isactive)
    const isTaken = await this.changeAndReload(() =>
      this.change({ id, imei: this.imei, label, isactive }),
    )
    if (!isTaken) this.showSwitch(id, !isactive)
  }

  @action private showSwitch(id: number, isactive: boolean): void {
    this.list = this.list.map((slot) => (slot.id === id ? { ...slot, isactive } : slot))
  }
}
