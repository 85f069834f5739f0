import type { Answer } from '@/platform/http/BaseService'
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

/** Settings with weekly time slots, each of which can be switched off. */
export abstract class TimeSlotListController<T extends TimeSlot> extends SettingListController<T> {
  protected abstract change(slot: SlotSwitch): Answer

  /** The switch moves at once, and back if the server refuses. */
  async toggleActive({ id = 0, label = '' }: T, isactive: boolean): Promise<void> {
    await this.changeAndReload(
      () => this.change({ id, imei: this.imei, label, isactive }),
      (list) => list.some((slot) => slot.id === id && slot.isactive === isactive),
      this.list.map((slot) => (slot.id === id ? { ...slot, isactive } : slot)),
    )
  }
}
