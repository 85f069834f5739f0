import { places } from '../../town/places'
import type { Position } from '../../town/ground'

/** The kinds of notifications, with the server's numbers. */
export const kinds = {
  system: 1,
  friend: 2,
  emergency: 3,
  transfer: 4,
  chat: 5,
  safeZone: 6,
  family: 7,
  post: 8,
  heartRate: 9,
  update: 10,
}

/** What a notification is about. */
export interface Subject {
  post?: number
  /** A request between two users. `child` is set if it is about administering that child. */
  request?: { from: string; to: string; child?: string }
  place?: Position
}

export interface Notification extends Subject {
  id: number
  kind: keyof typeof kinds
  from: string
  to: string
  message: string
  at: Date
  isRead: boolean
}

type News = Pick<Notification, 'kind' | 'from' | 'to' | 'message'> & Partial<Notification>

/** The notifications of all users, newest first. */
export class Notifications {
  private list: Notification[] = []
  private lastId = 0

  constructor(postOfBen: number) {
    const { school, park } = places
    const news: Omit<News, 'to'>[] = [
      { kind: 'system', from: 'anna.berg', message: 'Welcome to the family' },
      { kind: 'update', from: 'mia.berg', message: "Mia's watch has new software" },
      ...[5, 4, 3, 2].map((day) => ({
        kind: 'safeZone' as const,
        from: 'mia.berg',
        message: `Mia has reached School, ${day} days ago`,
        place: school,
      })),
      { kind: 'heartRate', from: 'emma.berg', message: "Emma's heart beats fast" },
      { kind: 'emergency', from: 'mia.berg', message: 'Mia calls for help', place: park },
      {
        kind: 'friend',
        from: 'emil.roth',
        message: 'Emil Roth would like to add you',
        request: { from: 'emil.roth', to: 'anna.berg' },
      },
      {
        kind: 'transfer',
        from: 'ben.berg',
        message: 'Ben Berg asks you to administer Emma',
        request: { from: 'ben.berg', to: 'anna.berg', child: 'emma.berg' },
      },
      { kind: 'family', from: 'carla.stern', message: 'Carla Stern invites you into her family' },
      { kind: 'post', from: 'ben.berg', message: 'Ben Berg has a new moment', post: postOfBen },
    ]
    news.forEach((one, index) => {
      const at = new Date(Date.now() - (news.length - index) * 11 * 3_600_000)
      this.add({ ...one, to: 'anna.berg', at, isRead: index < 7 })
    })
  }

  of(username: string): Notification[] {
    return this.list.filter(({ to }) => to === username)
  }

  unreadOf(username: string): number {
    return this.of(username).filter(({ isRead }) => !isRead).length
  }

  add(news: News): void {
    this.list.unshift({ at: new Date(), isRead: false, ...news, id: ++this.lastId })
  }

  forget(username: string): void {
    const concerns = ({ from, to, request }: Notification) =>
      [from, to, request?.from, request?.to, request?.child].includes(username)
    this.list = this.list.filter((one) => !concerns(one))
  }

  remove(gone: Notification[]): void {
    this.list = this.list.filter((one) => !gone.includes(one))
  }
}
