import { action, observable } from 'mobx'
import { inBackground } from '@/core/inBackground'
import { find } from '@/core/registry'
import { reportError } from '@/core/reportError'
import { wait } from '@/core/wait'
import { ChatUserModel } from '../people/ChatUserModel'
import { accountBox } from '@/platform/boxes/HiveHelper'
import type { Data } from '@/platform/documents/documentTypes'
import { users } from '@/platform/documents/paths'

type Stop = () => void
type Members = Record<string, Data>

/** The database's limit for one query. */
const IN_ONE_QUERY = 30
/** ms in which requests are collected, since a scrolling list needs new members all the time. */
const PAUSE = 300
/** The fields that groups show of a member. */
const shownFields = ['avatar', 'id', 'isAdult', 'nickname', 'phone', 'username']

/** Cached profiles of all group members, for a slow connection or none. */
const knownMembers = accountBox<Members>('knownMembers')
/** One entry for all, since each would be encrypted and written separately. */
const EVERYBODY = 'everybody'

/**
 * The profiles of a group's members by user number. They load when they are needed, since a large group
 * has many. This does the work of `AvailableContactsProvider`.
 */
export class GroupMembers {
  private readonly profiles = observable.map<string, ChatUserModel>({}, { deep: false })
  private readonly known: Members = {}
  private readonly asked = new Set<string>()
  private readonly answered = observable.set<string>()
  private readonly wanted: string[] = []
  private isReading = false
  private readonly stops: Stop[] = []
  private isClosed = false
  private readonly areAdults: boolean
  private readonly mayAsk: Promise<unknown>

  /**
   * With `areAdults`, members without that field count as adults. Until `mayAsk` has resolved, only cached
   * profiles are shown.
   */
  constructor({ areAdults = false, mayAsk = Promise.resolve() as Promise<unknown> } = {}) {
    this.areAdults = areAdults
    this.mayAsk = mayAsk
  }

  /** Also loads the profile, and observers update when it has loaded. */
  get(userNo: string): ChatUserModel | undefined {
    this.want([userNo])
    return this.profiles.get(userNo)
  }

  /** The profiles that have loaded. The others start to load. */
  all(userNos: readonly string[]): ChatUserModel[] {
    this.want(userNos)
    return userNos.flatMap((userNo) => this.profiles.get(userNo) ?? [])
  }

  /** Whether some of these profiles are still loading. */
  areLoading(userNos: readonly string[]): boolean {
    const { asked, answered, profiles } = this
    return userNos.some((one) => asked.has(one) && !answered.has(one) && !profiles.has(one))
  }

  close(): void {
    this.isClosed = true
    for (const stop of this.stops.splice(0)) stop()
  }

  private want(userNos: readonly string[]): void {
    for (const userNo of userNos) {
      // A single invalid user number would make the database refuse the whole query.
      if (this.asked.has(userNo) || !userNo || userNo.includes('/')) continue
      this.asked.add(userNo)
      this.wanted.push(userNo)
    }
    if (this.wanted.length > 0 && !this.isReading) inBackground('GroupMembers', this.read())
  }

  /** Shows the cached profiles first, and then those from the server once the phone is online. */
  private async read(): Promise<void> {
    this.isReading = true
    try {
      const box = await find('HiveHelper').getBox(knownMembers)
      if (this.profiles.size === 0) this.show(box.get(EVERYBODY) ?? {})
      await this.mayAsk
      while (this.wanted.length > 0 && !this.isClosed) {
        const userNos = this.wanted.splice(0)
        for (let at = 0; at < userNos.length; at += IN_ONE_QUERY) {
          this.ask(userNos.slice(at, at + IN_ONE_QUERY), (members) => {
            const news = this.show(members)
            if (Object.keys(news).length > 0)
              void box.put(EVERYBODY, { ...box.get(EVERYBODY), ...news })
          })
        }
        await wait(PAUSE)
      }
    } finally {
      this.isReading = false
    }
  }

  private ask(userNos: readonly string[], tell: (members: Members) => void): void {
    const isOneOfThem = { field: '__name__', is: 'in', value: userNos } as const
    const stop = find('Documents').followQuery(
      { collection: users, where: [isOneOfThem] },
      ({ documents, isFromServer }) => {
        if (!isFromServer) return
        stop()
        this.settle(userNos)
        tell(Object.fromEntries(documents.map(({ id, data }) => [id, data])))
      },
      (problem) => {
        reportError('GroupMembers', problem)
        this.settle(userNos)
        // The next time they are needed they are requested again.
        for (const userNo of userNos) this.asked.delete(userNo)
      },
    )
    this.stops.push(stop)
  }

  @action private settle(userNos: readonly string[]): void {
    for (const userNo of userNos) this.answered.add(userNo)
  }

  /** Keeps unchanged profiles, so that they aren't drawn again. Returns the changed ones. */
  @action private show(members: Members): Members {
    const news: Members = {}
    for (const [userNo, member] of Object.entries(members)) {
      const shown = Object.fromEntries(shownFields.map((field) => [field, member[field]]))
      if (JSON.stringify(shown) === JSON.stringify(this.known[userNo])) continue
      try {
        const isAdult = shown.isAdult ?? this.areAdults
        this.profiles.set(userNo, ChatUserModel.fromJson({ ...shown, isAdult }))
        this.known[userNo] = shown
        news[userNo] = shown
      } catch (error) {
        reportError('GroupMembers', error)
      }
    }
    return news
  }
}
