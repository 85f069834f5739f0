import type { Watch } from '../family/people/Watch'
import { whereabouts } from '../family/documents'
import type { LocalCloud } from '../LocalCloud'
import { answerPath, devicePath } from '../paths'
import { places } from '../town/places'
import { walkingPath } from '../town/streets'
import type { Position } from '../town/ground'
import type { Sighting } from '../family/samples/sightings'
import { addressAt } from './addressAt'
import { stepsAlong } from './stepsAlong'
import { tellOfZonesLeft } from './tellOfZonesLeft'

type Report = Omit<Sighting, 'address' | 'time'>

const round = [places.playground, places.school, places.home, places.park]

/** The watches on the children's wrists: they answer commands and walk through the town. */
export class Watches {
  /** ms until a watch responds. With `Infinity` it never does. */
  answerAfter = 300

  private readonly walks = new Map<string, NodeJS.Timeout>()
  private isClosed = false

  constructor(private readonly cloud: LocalCloud) {
    cloud.broker.listen('prod/brellix/+/ping', (topic, payload) => {
      const time = /"pingrequest":\s*(\d+)/.exec(payload)?.[1]
      this.answer(topic, ({ imei }) =>
        cloud.documents.merge(devicePath(imei), { pingTimestamp: Number(time) }),
      )
    })
    cloud.broker.listen('prod/brellix/+/softwareupdate', (topic) =>
      this.answer(topic, ({ imei, battery }) =>
        cloud.broker.publish(`prod/brellix/${imei}/softwareupgraderesult`, {
          softwareUpgradeResult: battery < 50 ? '0' : '1',
        }),
      ),
    )
  }

  refreshLocation(watch: Watch): void {
    this.later(() => {
      this.move(watch, watch)
      const { latitude, longitude } = watch
      const answer = { latitude, longitude, createdateunix: seconds() }
      this.cloud.documents.set(answerPath(watch.imei, 'location'), answer)
    })
  }

  detectHeartRate({ imei }: Watch): void {
    this.later(() => {
      const bpm = 78 + Math.floor(Math.random() * 20)
      const answer = { imei, bpm, createdateunix: seconds() }
      this.cloud.documents.set(answerPath(imei, 'heartrate'), answer)
      this.cloud.family.heartRates.push({ imei, bpm, time: seconds() })
    })
  }

  restart(watch: Watch): void {
    const turn = (isturnedoff: boolean) => {
      Object.assign(watch.devicestatus, { isturnedoff, isturnedon: !isturnedoff })
      this.cloud.documents.merge(devicePath(watch.imei), { isturnedoff })
    }
    this.later(() => {
      turn(true)
      this.later(() => turn(false))
    })
  }

  /** Walks along the streets, one step every `every` ms, until `rest` is called. */
  walk(imei: string, { every = 2500, metres = 12 } = {}): void {
    const watch = this.cloud.family.watch(imei)
    if (!watch) throw new Error(`There is no watch ${imei}`)
    this.rest(imei)
    const steps = stroll({ latitude: watch.latitude, longitude: watch.longitude }, metres)
    const step = () => {
      watch.steps += Math.round(metres / 0.6)
      this.move(watch, steps.next().value)
    }
    this.walks.set(imei, setInterval(step, every))
  }

  rest(imei: string): void {
    clearInterval(this.walks.get(imei))
    this.walks.delete(imei)
  }

  /** Stores and publishes the location that a watch or phone reports. */
  report(imei: string, { latitude, longitude, battery, steps }: Report): Sighting {
    const address = addressAt(this.cloud.town, { latitude, longitude })
    const sighting = { latitude, longitude, address, battery, steps, time: seconds() }
    this.cloud.family.see(imei, sighting)
    this.cloud.documents.merge(devicePath(imei), whereabouts(sighting))
    return sighting
  }

  close(): void {
    this.isClosed = true
    for (const imei of this.walks.keys()) this.rest(imei)
  }

  private move(watch: Watch, { latitude, longitude }: Position) {
    const before = { latitude: watch.latitude, longitude: watch.longitude }
    const { address } = this.report(watch.imei, { ...watch, latitude, longitude })
    Object.assign(watch, { latitude, longitude, address })
    tellOfZonesLeft(this.cloud, watch, before)
  }

  private answer(topic: string, act: (watch: Watch) => void) {
    const watch = this.cloud.family.watch(topic.split('/')[2] ?? '')
    if (watch && !watch.devicestatus.isturnedoff) this.later(() => act(watch))
  }

  private later(act: () => void) {
    if (this.answerAfter === Infinity) return
    setTimeout(() => !this.isClosed && act(), this.answerAfter).unref()
  }
}

const seconds = () => Math.round(Date.now() / 1000)

function* stroll(from: Position, metres: number): Generator<Position, never> {
  for (;;) {
    for (const to of round) {
      yield* stepsAlong(walkingPath(from, to), metres).slice(1)
      from = to
    }
  }
}
