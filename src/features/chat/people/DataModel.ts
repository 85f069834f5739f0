import {
  action,
  computed,
  observable,
  observableRef,
  onBecomeObserved,
  onBecomeUnobserved,
} from 'mobx'
import { find } from '@/core/registry'
import type { Data } from '@/platform/documents/documentTypes'
import { followKnown } from '@/platform/documents/knownDocuments'
import { chatsWithPath, userPath } from '@/platform/documents/paths'

declare module '@/core/registry' {
  interface Registered {
    DataModel: DataModel
  }
}

type Stop = () => void

/** The documents of the signed-in user and of all chat partners. */
export class DataModel {
  /** Undefined until it has loaded from the phone or the server. */
  @observableRef accessor currentUser: Data | undefined
  /** Whether the list of partners has loaded. */
  @observable accessor loaded = false
  @observableRef private accessor statuses: Data = {}
  @observableRef private accessor documents: ReadonlyMap<string, Data> = new Map()

  private arePartnersFollowed = false
  private readonly partners = new Map<string, Stop>()
  private readonly stops: Stop[] = []

  constructor(readonly userId: string) {}

  onInit(): void {
    if (!this.userId) return
    this.stops.push(
      followKnown(userPath(this.userId), (user) => this.showUser(user)),
      followKnown(chatsWithPath(this.userId), (statuses) => this.showStatuses(statuses)),
      onBecomeObserved(this, 'userData', () => this.followPartners(true)),
      onBecomeUnobserved(this, 'userData', () => this.followPartners(false)),
    )
  }

  onClose(): void {
    for (const stop of this.stops.splice(0)) stop()
    this.followPartners(false)
  }

  /**
   * The partners' documents by user number, each with the "chatStatus" that the user has given. They load
   * only while somebody observes this.
   */
  @computed get userData(): ReadonlyMap<string, Data> {
    const entries = [...this.documents].map(([userNo, user]): [string, Data] => [
      userNo,
      { ...user, chatStatus: this.statuses[userNo] },
    ])
    return new Map(entries)
  }

  /** The time of the last message with a partner, from the list of chats. */
  lastMessageTime(partner: string): number | undefined {
    const chats = find('ChatroomListController')
    const room = chats.chatroomControllers.get(chats.getChatId(partner))
    return room?.lastMessage.timestamp || undefined
  }

  /** Also adds a partner who isn't in the list yet. */
  @action addUser(user: Data): void {
    if (typeof user.phone !== 'string') return
    this.documents = new Map(this.documents).set(user.phone, user)
  }

  @action private showUser(user: Data | undefined): void {
    this.currentUser = user
  }

  @action private showStatuses(statuses: Data = {}): void {
    this.statuses = statuses
    this.loaded = true
    this.followPartners(this.arePartnersFollowed)
  }

  /** Partners who stay in the list keep their listener. */
  @action private followPartners(areFollowed: boolean): void {
    this.arePartnersFollowed = areFollowed
    const followed = areFollowed ? this.statuses : {}
    for (const [partner, stop] of this.partners) {
      if (partner in followed) continue
      stop()
      this.partners.delete(partner)
      this.removeUser(partner)
    }
    for (const partner of Object.keys(followed)) {
      if (this.partners.has(partner)) continue
      const stop = followKnown(userPath(partner), (user) => user && this.addUser(user))
      this.partners.set(partner, stop)
    }
  }

  @action private removeUser(partner: string): void {
    const documents = new Map(this.documents)
    documents.delete(partner)
    this.documents = documents
  }
}
