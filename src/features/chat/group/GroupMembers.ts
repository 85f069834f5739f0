import { action, observable } from 'mobx'
import { inBackground } from '@/core/inBackground'
import { find } from '@/core/registry'
import { reportError } from '@/core/reportError'
import { ChatUserModel } from '@/features/groups/ChatUserModel'
import { accountBox } from '@/platform/boxes/HiveHelper'
import type { Data } from '@/platform/documents/documentTypes'
import { users } from '@/platform/documents/paths'

type Stop = () => void

/** The database takes no more of them at once. */
const IN_ONE_QUERY = 30

/** The documents of those whom the user has seen in groups, for a phone without a line. */
const seenMembers = accountBox<Data>('seenMembers')

/** The profiles of a group's members by user number. A large group has more than are ever looked at. */
export class GroupMembers {
  private readonly profiles = observable.map<string, ChatUserModel>({}, { deep: false })
  private readonly asked = new Set<string>()
  private seen: string[] = []
  private readonly stops: Stop[] = []
  private isClosed = false

  /** Whoever draws a member by this is enough to have the profile read, and is drawn again then. */
  get(userNo: string): ChatUserModel | undefined {
    // All that is drawn now is read together.
    if (this.isNew(userNo) && this.seen.push(userNo) === 1) queueMicrotask(() => this.readSeen())
    return this.profiles.get(userNo)
  }

  /** Every one of them that is known by now; the others are read. */
  all(userNos: readonly string[]): ChatUserModel[] {
    this.read(userNos.filter((userNo) => this.isNew(userNo)))
    return userNos.flatMap((userNo) => this.profiles.get(userNo) ?? [])
  }

  close(): void {
    this.isClosed = true
    for (const stop of this.stops.splice(0)) stop()
  }

  private isNew(userNo: string): boolean {
    // The database would refuse all of a question for one such name.
    if (this.asked.has(userNo) || !userNo || userNo.includes('/')) return false
    this.asked.add(userNo)
    return true
  }

  private readSeen(): void {
    this.read(this.seen.splice(0), true)
  }

  /** First what the phone knows, then what the server says; without a line that waits for one. */
  private read(userNos: readonly string[], isSeen = false): void {
    if (userNos.length === 0) return
    const reading = find('HiveHelper')
      .getBox(seenMembers)
      .then((box) => {
        this.show(userNos.map((userNo) => [userNo, box.get(userNo)]))
        for (let at = 0; at < userNos.length; at += IN_ONE_QUERY) {
          this.ask(userNos.slice(at, at + IN_ONE_QUERY), (userNo, member) => {
            if (isSeen) void box.put(userNo, member)
          })
        }
      })
    inBackground('GroupMembers', reading)
  }

  private ask(userNos: readonly string[], keep: (userNo: string, member: Data) => void): void {
    if (this.isClosed) return
    const isOneOfThem = { field: '__name__', is: 'in', value: userNos } as const
    const stop = find('Documents').followQuery(
      { collection: users, where: [isOneOfThem] },
      ({ documents, isFromServer }) => {
        if (!isFromServer) return
        stop()
        this.show(documents.map(({ id, data }) => [id, data]))
        for (const { id, data } of documents) keep(id, data)
      },
    )
    this.stops.push(stop)
  }

  @action private show(members: [userNo: string, member?: Data][]): void {
    for (const [userNo, member] of members) {
      if (!member) continue
      try {
        this.profiles.set(userNo, ChatUserModel.fromJson(member))
      } catch (error) {
        reportError('GroupMembers', error)
      }
    }
  }
}
