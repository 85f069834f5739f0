import { action, observable } from 'mobx'
import { phoneSpeaker } from '@/platform/calls/PhoneSpeaker'
import { OpenCall } from '../OpenCall'

/** A call that is only heard, at the ear or by everybody in the room. */
export class AgoraAudioController extends OpenCall {
  @observable accessor speakerOn = false
  /** Not every phone leaves the choice to the app. */
  @observable accessor hasSpeaker = false
  /** Where the other one is heard, if the page has to see to it. */
  @observable accessor outputId = ''

  toggleMute(): void {
    this.setMuted(!this.muted)
  }

  async toggleSpeaker(): Promise<void> {
    await this.turnSpeaker(!this.speakerOn)
  }

  protected override pickUp(): void {
    super.pickUp()
    // Outputs can be told apart once the microphone is open.
    phoneSpeaker.check().then(
      ({ hasChoice }) => this.show({ hasSpeaker: hasChoice }),
      () => {},
    )
  }

  protected override finish(...end: Parameters<OpenCall['finish']>): void {
    super.finish(...end)
    if (this.speakerOn) void this.turnSpeaker(false)
  }

  /** The page stays and says so. */
  protected override leaveWithPeer(): void {
    this.finish()
  }

  protected override giveWay(): void {
    this.hangUp()
  }

  private async turnSpeaker(isLoud: boolean): Promise<void> {
    this.show({ speakerOn: isLoud })
    const { outputId = '' } = await phoneSpeaker.turn({ isLoud })
    this.show({ outputId })
  }

  @action private show(news: Partial<Pick<this, 'speakerOn' | 'hasSpeaker' | 'outputId'>>): void {
    Object.assign(this, news)
  }
}
