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
 * When each device reported its current position, in epoch seconds. A child's record has only the local
 * time, which is wrong after a change of time zone.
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

  /** Waits until the positions are stored. Otherwise an old position would look new after a restart. */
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
