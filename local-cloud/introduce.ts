import type { LocalCloud } from './LocalCloud'
import { sampleSignIns } from './sampleSignIns'

/** The child who walks through the town, so that something moves on the map. */
const WALKER = '860000000000011'

/** Tells a person at the console all that it takes to use a cloud that has just started. */
export function introduce({ url, family, codes, watches }: LocalCloud): void {
  console.log(`\nSign in as\n${sampleSignIns(family.adults.slice(0, 3))}`)
  console.log(`\nWatches and other devices to link: ${url}/boxes`)
  codes.showOnConsole()
  watches.walk(WALKER)
}
