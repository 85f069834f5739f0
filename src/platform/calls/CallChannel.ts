/** What happens in a call's channel. */
export interface CallEvents {
  /** The other person has joined, maybe again after a lost connection. */
  joined(): void
  left(): void
  cameraTurned(isOn: boolean): void
  /** The own connection was lost or is back. */
  lineTurned(isThere: boolean): void
  /** The own connection stayed away for too long. */
  lineLost(): void
}

export type MediaKind = 'audio' | 'video'

/** The real-time channel of a call. */
export interface CallChannel {
  /** Resolves once the other person can find us there. */
  join(name: string, account: string): Promise<void>
  /** Replaces the track that was sent before; `undefined` sends nothing any more. */
  send(kind: MediaKind, track: MediaStreamTrack | undefined): Promise<void>
  leave(): void
}

export interface ChannelOptions {
  isVideo: boolean
  events: CallEvents
  /** Called with each track of the other side. */
  receive: (track: MediaStreamTrack) => void
}
