import { action, observable, observableRef } from 'mobx'
import { inBackground } from '@/core/inBackground'
import { find } from '@/core/registry'
import { asNumber } from '@/core/records/kinds'
import type { Box } from '@/platform/boxes/Box'
import { accountBox } from '@/platform/boxes/HiveHelper'

declare module '@/core/registry' {
  interface Registered {
    PlaceTimes: PlaceTimes
  }
}

const placeTimes = accountBox('placeTimes', asNumber)

/**
 * Since when each device is where it is shown, in epoch seconds. A child's record says it only in the
 * words of the phone's clock, which is another one after a flight.
 */
export class PlaceTimes {
  private readonly heard = observable.map<string, number>()
  @observableRef private accessor stored: Box<number> | undefined = undefined

  onInit(): void {
    inBackground('PlaceTimes', this.read())
  }

  get(imei: string): number {
    return this.heard.get(imei) ?? this.stored?.get(imei) ?? 0
  }

  @action set(imei: string, seconds: number): void {
    if (this.get(imei) === seconds) return
    this.heard.set(imei, seconds)
    inBackground('PlaceTimes', this.keep(imei, seconds))
  }

  private async read(): Promise<void> {
    this.show(await find('HiveHelper').getBox(placeTimes))
  }

  private async keep(imei: string, seconds: number): Promise<void> {
    await (await find('HiveHelper').getBox(placeTimes)).put(imei, seconds)
  }

  @action private show(box: Box<number>): void {
    this.stored = box
  }
}
