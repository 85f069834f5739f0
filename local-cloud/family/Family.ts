import type { Town } from '../town/Town'
import { sampleHeartRates } from './samples/heartRates'
import { Moments } from './people/Moments'
import { sampleNeighbours } from './samples/neighbours'
import { Notifications } from './people/Notifications'
import { sampleDevices } from './people/OtherDevice'
import { Relations } from './people/Relations'
import { samplePlaces } from './samples/smartPlaces'
import type { PresetText } from './samples/presetTexts'
import { sampleChildren, unlinkedWatches } from './samples/sampleChildren'
import type { Child, Phone } from './people/Child'
import type { Watch } from './people/Watch'
import type { Adult } from './people/Adult'
import { sampleAdults } from './samples/sampleAdults'
import { sampleSettings } from './samples/settings'
import { sampleSightings, type Sighting } from './samples/sightings'
import { Subscriptions } from './people/Subscriptions'

export type Account = Adult | Child

/** All data of the maker's server. What one parent saves, the other one can read. */
export class Family {
  readonly adults = sampleAdults()
  children = sampleChildren()
  /** They fill the largest sample group to its limit of 500 members. */
  readonly neighbours = sampleNeighbours(494)
  /** Watches that aren't linked to a child. */
  readonly unlinked = unlinkedWatches()
  readonly otherDevices = sampleDevices()
  readonly settings = sampleSettings()
  readonly heartRates = sampleHeartRates(this.children.flatMap((child) => child.watches))
  readonly relations = new Relations()
  readonly subscriptions = new Subscriptions()
  readonly moments = new Moments()
  readonly notifications = new Notifications(
    this.moments.posts.find(({ author }) => author === 'ben.berg')!.id,
  )
  /** By user name. Users who haven't changed the default list are missing. */
  readonly presetTexts = new Map<string, PresetText[]>()
  /** By user name: how often the user has sent each emoji, by emoji id. */
  readonly emojiCounters = new Map<string, Map<number, number>>()
  /** Phones that may sign in as a child, by IMEI and key. */
  readonly codes = new Map<string, { child: Child; phone: Phone }>()
  /** Accounts of other providers with which users can sign in. */
  linkedAccounts = [
    { username: 'anna.berg', type: 'G', id: 'anna', email: 'anna@example.com', at: new Date() },
    { username: 'ivo.hahn', type: 'G', id: 'ivo', email: 'ivo@example.com', at: new Date() },
  ]
  /** Minutes, by user name and phone. */
  readonly screenTimes = new Map<string, number>()
  smartPlaces = samplePlaces()
  /** User names of those who have switched smart locations off. */
  readonly withoutSmartPlaces = new Set<string>()
  /** Location history by the IMEI of a watch or phone, oldest first. */
  readonly sightings: Map<string, Sighting[]>

  constructor(town: Town) {
    this.sightings = sampleSightings(town)
    for (const watch of this.children.flatMap((child) => child.watches)) {
      const {
        latitude = 0,
        longitude = 0,
        address = '',
        steps = 0,
      } = this.sightings.get(watch.imei)?.at(-1) ?? {}
      Object.assign(watch, { latitude, longitude, address, steps })
    }
  }

  get accounts(): Account[] {
    return [...this.adults, ...this.children]
  }

  /** The account that is signed in with this token. */
  signedIn(token: string): Account | undefined {
    return this.accounts.find((account) => account.token === token && account.isloggedin)
  }

  get nextId(): number {
    return Math.max(...this.accounts.map(({ id }) => id)) + 1
  }

  named(username: string): Account {
    const account = this.accounts.find((one) => one.username === username)
    if (!account) throw new Error(`There is no ${username}`)
    return account
  }

  adult(username: string): Adult {
    const account = this.named(username)
    if (account.kind === 'child') throw new Error(`${username} is a child`)
    return account
  }

  /** A child belongs to the family of its administrator. */
  familyOf(account: Account): string {
    if (account.kind === 'adult') return account.familyToken
    return this.adults.find(({ username }) => username === account.admin)?.familyToken ?? ''
  }

  /** The founder of a family is its administrator. */
  isHead({ username }: Account, familyToken: string): boolean {
    return familyToken === `family-${username}`
  }

  /** Removes a deleted account from everything that others see, and frees its linked devices. */
  forget({ username, token }: Account): void {
    for (const part of [this.relations, this.moments, this.notifications]) part.forget(username)
    for (const child of this.children) {
      child.parents = child.parents.filter((name) => name !== username)
      child.sharedWith = child.sharedWith.filter((name) => name !== username)
    }
    this.linkedAccounts = this.linkedAccounts.filter((linked) => linked.username !== username)
    for (const device of this.otherDevices)
      if (device.ownertoken === token) Object.assign(device, { ownertoken: '', ownertype: '' })
  }

  child(token: string): Child | undefined {
    return this.children.find((child) => child.token === token)
  }

  /** The watch keeps its settings and may be linked to a child again. */
  unlink(child: Child, watch: Watch): void {
    child.watches = child.watches.filter((one) => one !== watch)
    this.unlinked.push(watch)
  }

  childWith(imei: string): Child | undefined {
    return this.children.find(({ watches }) => watches.some((watch) => watch.imei === imei))
  }

  watch(imei: string): Watch | undefined {
    return this.children.flatMap((child) => child.watches).find((watch) => watch.imei === imei)
  }

  /**
   * The children that this user may see: the user itself, own children, and those whose location is
   * shared with the user.
   */
  childrenOf(user: Account): Child[] {
    return this.children.filter(
      ({ username, parents, sharedWith }) =>
        username === user.username ||
        parents.includes(user.username) ||
        sharedWith.includes(user.username),
    )
  }

  /** Adds to the location history, at most one location every two minutes. */
  see(imei: string, sighting: Sighting): void {
    if (!sighting.latitude || !sighting.longitude) return
    const seen = this.sightings.get(imei) ?? []
    this.sightings.set(imei, seen)
    if (sighting.time - (seen.at(-1)?.time ?? 0) >= 120) seen.push(sighting)
  }
}

/** Identifies a user in the document database. */
export const userNumber = (account: Account) =>
  account.kind === 'adult' ? account.phoneNumber : account.username
