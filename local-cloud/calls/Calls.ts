import { userNumber, type Account } from '../family/Family'
import type { LocalCloud } from '../LocalCloud'
import { callPath, callRecordPath } from '../paths'
import { nameOf } from '../rest/accounts'
import type { CalledDevice } from './CalledDevice'
import { Channels } from './Channels'

export type Reaction = 'answer' | 'decline' | 'ignore'

/** A requested call. */
export interface Dialled {
  caller: Account
  receiver: Account
  channel: string
  isVideo: boolean
}

/** How people react to a call. Everybody else answers. */
const habits: Partial<Record<string, Reaction>> = {
  'carla.stern': 'decline',
  'greta.falk': 'ignore',
}

/** Does the server's part of calls, and reacts for the people who are called. */
export class Calls {
  readonly channels = new Channels()
  /** If set, everybody reacts like this. */
  reaction?: Reaction
  /** ms until the called person reacts. */
  ringFor = 3000
  /** The devices that have answered, by user number. */
  readonly devices = new Map<string, CalledDevice>()

  private lastName = 0
  private isClosed = false

  constructor(private readonly cloud: LocalCloud) {}

  upgrade(...request: Parameters<Channels['upgrade']>): boolean {
    return this.channels.upgrade(...request)
  }

  /** Writes the call's records and lets it ring. Returns the start time, which names the records. */
  begin(dialled: Dialled): number {
    const { caller, receiver, channel, isVideo } = dialled
    const { documents } = this.cloud
    const name = Math.max(this.lastName + 1, Date.now())
    this.lastName = name
    const sides = [
      { own: caller, other: receiver, TYPE: 'OUTGOING' },
      { own: receiver, other: caller, TYPE: 'INCOMING' },
    ]
    for (const { own, other, TYPE } of sides) {
      documents.set(callRecordPath(userNumber(own), name), {
        TYPE,
        ISVIDEOCALL: isVideo,
        PEER: userNumber(other),
        TARGET: userNumber(receiver),
        CALLERNAME: nameOf(caller),
        DP: other.avatar,
        TIME: name,
        ISMUTED: false,
        ISJOINEDEVER: false,
        STATUS: 'calling',
      })
      documents.set(callPath(userNumber(own)), { channel_id: channel, isvideocall: isVideo, name })
    }
    const reaction = this.reaction ?? habits[receiver.username] ?? 'answer'
    void this.ring(dialled, name, reaction)
    return name
  }

  /** Hangs up for the user with this number. */
  hangUp(number: string): void {
    const name = this.cloud.documents.get(callPath(number))?.name
    if (typeof name === 'number') this.say(number, name, 'ended')
    this.devices.get(number)?.hangUp()
  }

  close(): void {
    this.isClosed = true
    for (const device of this.devices.values()) device.hangUp()
    this.channels.close()
  }

  private async ring({ receiver, channel }: Dialled, name: number, reaction: Reaction) {
    const number = userNumber(receiver)
    const isRinging = () =>
      !this.isClosed && this.cloud.documents.get(callPath(number))?.name === name
    await pause(Math.min(300, this.ringFor))
    if (isRinging()) this.say(number, name, 'ringing')
    await pause(this.ringFor - 300)
    if (!isRinging() || reaction === 'ignore') return
    if (reaction === 'decline') return this.say(number, name, 'rejected')
    // Loaded on demand: it takes a moment, and most runs have no call.
    const { CalledDevice } = await import('./CalledDevice')
    while (isRinging() && !this.channels.has(channel)) await pause(50)
    if (isRinging()) this.devices.set(number, new CalledDevice(this.channels, channel, number))
  }

  private say(number: string, name: number, STATUS: string) {
    this.cloud.documents.merge(callRecordPath(number, name), { STATUS })
  }
}

const pause = (milliseconds: number) =>
  new Promise((resolve) => setTimeout(resolve, milliseconds).unref())
