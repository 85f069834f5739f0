import { liveOn } from './family/liveOn'
import type { LocalCloud } from './LocalCloud'
import { sampleSignIns } from './sampleSignIns'

/** IMEI of the watch that walks through the town, so that something moves on the map. */
const WALKER = '860000000000011'

/** The accounts with the most to see. */
const HOSTS = ['anna.berg', 'ben.berg', 'carla.stern', 'mei.tan']

/** Prints how to sign in and link devices, and brings the sample family to life. */
export function introduce(cloud: LocalCloud): void {
  const { url, family, codes, watches } = cloud
  const parents = family.adults.filter(({ username }) => HOSTS.includes(username))
  console.log(`\nSign in as\n${sampleSignIns(parents)}`)
  console.log(`\nWatches and other devices to link: ${url}/boxes`)
  codes.showOnConsole()
  watches.walk(WALKER)
  liveOn(cloud)
}
