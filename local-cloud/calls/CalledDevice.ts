import {
  MediaStreamTrack,
  RTCPeerConnection,
  useOPUS as opus,
  useVP8 as vp8,
  type RTCIceCandidateInit,
  type RTCSessionDescriptionInit,
} from 'werift'
import type { Channels, Member, Signal } from './Channels'
import { playFilm, type Kind } from './film'

/**
 * A watch or phone that has answered a call. It sends a video with sound and counts the packets that it
 * receives.
 */
export class CalledDevice implements Member {
  /** Number of packets received. */
  readonly received = { audio: 0, video: 0 }

  private readonly tracks = {
    audio: new MediaStreamTrack({ kind: 'audio' }),
    video: new MediaStreamTrack({ kind: 'video' }),
  }
  private connection?: RTCPeerConnection
  private stopFilm?: () => void

  constructor(
    private readonly channels: Channels,
    private readonly channel: string,
    private readonly account: string,
  ) {
    channels.join(channel, account, this)
  }

  hear(signal: Signal): void {
    if (signal.kind === 'left') this.hangUp()
    if (signal.kind === 'candidate')
      void this.connection?.addIceCandidate(signal.candidate as RTCIceCandidateInit)
    if (signal.kind === 'description')
      void this.answer(signal.description as RTCSessionDescriptionInit)
  }

  hangUp(): void {
    this.stopFilm?.()
    void this.connection?.close()
    this.channels.leave(this.channel, this.account, this)
  }

  private async answer(offer: RTCSessionDescriptionInit): Promise<void> {
    void this.connection?.close()
    const connection = new RTCPeerConnection({
      codecs: { video: [vp8()], audio: [opus()] },
      iceServers: [],
      // The only address on a machine without a network.
      iceAdditionalHostAddresses: ['127.0.0.1'],
    })
    this.connection = connection
    connection.onTrack.subscribe((track) =>
      track.onReceiveRtp.subscribe(() => this.received[track.kind as Kind]++),
    )
    connection.connectionStateChange.subscribe((state) => {
      if (state === 'connected') void this.play()
    })
    await connection.setRemoteDescription(offer)
    for (const transceiver of connection.getTransceivers()) {
      await transceiver.sender.replaceTrack(this.tracks[transceiver.kind as Kind])
      transceiver.setDirection('sendrecv')
    }
    await connection.setLocalDescription(await connection.createAnswer())
    const description = connection.localDescription
    this.channels.tell(this.channel, this.account, { kind: 'description', description })
  }

  private async play(): Promise<void> {
    this.stopFilm?.()
    this.stopFilm = await playFilm((kind, packet) => this.tracks[kind].writeRtp(packet))
  }
}
