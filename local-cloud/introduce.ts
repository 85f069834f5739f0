import { liveOn } from './family/liveOn'
import type { LocalCloud } from './LocalCloud'
import { sampleSignIns } from './sampleSignIns'

/** The child who walks through the town, so that something moves on the map. */
const WALKER = '860000000000011'

/** Those with whom there is most to see. */
const HOSTS = ['anna.berg', 'ben.berg', 'carla.stern', 'mei.tan']

/** Tells a person at the console all that it takes to use a cloud that has just started. */
export function introduce(cloud: LocalCloud): void {
  const { url, family, codes, watches } = cloud
  const parents = family.adults.filter(({ username }) => HOSTS.includes(username))
  console.log(`\nSign in as\n${sampleSignIns(parents)}`)
  console.log(`\nWatches and other devices to link: ${url}/boxes`)
  codes.showOnConsole()
  watches.walk(WALKER)
  liveOn(cloud)
}
