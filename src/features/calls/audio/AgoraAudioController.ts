import { action, observable } from 'mobx'
import { OpenCall } from '../OpenCall'

/** A voice call, at the ear or on the loudspeaker. */
export class AgoraAudioController extends OpenCall {
  @observable accessor speakerOn = false
  /** Whether the device has both a loudspeaker and an earpiece. */
  @observable accessor hasSpeaker = false
  /** In browsers, the id of the output device to play on. */
  @observable accessor outputId = ''

  toggleMute(): void {
    this.setMuted(!this.muted)
  }

  async toggleSpeaker(): Promise<void> {
    const wanted = !this.speakerOn
    this.show({ speakerOn: wanted })
    try {
      await this.openMicrophone()
    } catch {
      // The microphone was closed for the change, and can't be opened again.
      if (this.speakerOn === wanted) this.show({ speakerOn: !wanted })
      this.loseDevice('audio')
    }
  }

  protected override async openMicrophone(): Promise<void> {
    const wanted = this.speakerOn
    const { isLoud, hasChoice, outputId = '' } = await this.engine.openSound(wanted)
    // A later tap shows its own result.
    if (this.speakerOn === wanted) this.show({ speakerOn: isLoud, hasSpeaker: hasChoice, outputId })
  }

  /** The page stays open and says that the call has ended. */
  protected override leaveWithPeer(): void {
    this.finish()
  }

  protected override giveWay(): void {
    this.hangUp()
  }

  @action private show(news: Partial<Pick<this, 'speakerOn' | 'hasSpeaker' | 'outputId'>>): void {
    Object.assign(this, news)
  }
}
