/** What happens in a call's channel. */
export interface CallEvents {
  /** The other one is there, maybe again after a broken line. */
  joined(): void
  left(): void
  cameraTurned(isOn: boolean): void
  /** Our own line broke or is back. */
  lineTurned(isThere: boolean): void
  /** It stayed away for too long. */
  lineLost(): void
}

export type MediaKind = 'audio' | 'video'

/** Where the two sides of a call meet. */
export interface CallChannel {
  /** Ends when the other one can find us there. */
  join(name: string, account: string): Promise<void>
  /** In place of what went out before; without a track nothing does. */
  send(kind: MediaKind, track: MediaStreamTrack | undefined): Promise<void>
  leave(): void
}

export interface ChannelOptions {
  isVideo: boolean
  events: CallEvents
  /** Takes what comes from the other side. */
  receive: (track: MediaStreamTrack) => void
}
