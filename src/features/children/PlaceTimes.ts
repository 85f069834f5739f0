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
    if (this.get(imei) !== seconds) this.heard.set(imei, seconds)
  }

  /** A time is stored once its place is: after a restart, an old place must not look like a new one. */
  keepAfter(storing: Promise<void>): void {
    inBackground('PlaceTimes', this.keep([...this.heard], storing))
  }

  private async read(): Promise<void> {
    this.show(await find('HiveHelper').getBox(placeTimes))
  }

  private async keep(known: [string, number][], storing: Promise<void>): Promise<void> {
    const box = await find('HiveHelper').getBox(placeTimes)
    await storing
    const fresh = known.filter(([imei, seconds]) => box.get(imei) !== seconds)
    await Promise.all(fresh.map(([imei, seconds]) => box.put(imei, seconds)))
  }

  @action private show(box: Box<number>): void {
    this.stored = box
  }
}
