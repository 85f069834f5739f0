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

/** The database takes no more of them at once. */
const IN_ONE_QUERY = 30
/** A list in motion shows new faces with every other frame: they are asked for together. */
const PAUSE = 300
/** All that a group shows of somebody. */
const shownFields = ['avatar', 'id', 'isAdult', 'nickname', 'phone', 'username']

/** Everybody whom the user has met in groups, for a phone without a line or with a slow one. */
const knownMembers = accountBox<Members>('knownMembers')
/** They lie in one entry: each costs the phone a sealing and a write. */
const EVERYBODY = 'everybody'

/**
 * The profiles of a group's members by user number. A large group has more than are ever looked at.
 * Whoever looks for `AvailableContactsProvider` finds its work here.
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

  /** With `areAdults` those are who don't say that they are children. */
  constructor({ areAdults = false } = {}) {
    this.areAdults = areAdults
  }

  /** Whoever draws a member by this is enough to have the profile read, and is drawn again then. */
  get(userNo: string): ChatUserModel | undefined {
    this.want([userNo])
    return this.profiles.get(userNo)
  }

  /** Every one of them that is known by now; the others are read. */
  all(userNos: readonly string[]): ChatUserModel[] {
    this.want(userNos)
    return userNos.flatMap((userNo) => this.profiles.get(userNo) ?? [])
  }

  /** Whether some of those whom somebody has looked for may still appear. */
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
      // The database would refuse all of a question for one such name.
      if (this.asked.has(userNo) || !userNo || userNo.includes('/')) continue
      this.asked.add(userNo)
      this.wanted.push(userNo)
    }
    if (this.wanted.length > 0 && !this.isReading) inBackground('GroupMembers', this.read())
  }

  /** First what the phone knows, then what the server says; without a line that waits for one. */
  private async read(): Promise<void> {
    this.isReading = true
    try {
      const box = await find('HiveHelper').getBox(knownMembers)
      if (this.profiles.size === 0) this.show(box.get(EVERYBODY) ?? {})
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
        // Whoever is drawn anew is asked for again.
        for (const userNo of userNos) this.asked.delete(userNo)
      },
    )
    this.stops.push(stop)
  }

  @action private settle(userNos: readonly string[]): void {
    for (const userNo of userNos) this.answered.add(userNo)
  }

  /** Draws nobody again who looks as before. Ends with those who don't. */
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
