import { action, computed, observable, observableRef } from 'mobx'
import { find } from '@/core/registry'
import { t } from '@/core/texts/translations'
import { playSound } from '@/features/media/voice/playSound'
import { StateController } from '@/ui/controllers/StateController'
import { ToastUtils } from '@/ui/dialogs/ToastUtils'
import { voiceSound, type AlarmSoundChoice } from './AlarmSound'
import { soundFileOf, type Ringtone } from './ringtones'

/** The choice of an alarm's sound. */
export class AlarmSoundController extends StateController {
  @observable accessor selected: 'voice' | Ringtone | undefined
  /** The parent's recording: a new file, or the address of a saved one. */
  @observableRef accessor voice: string | File | undefined

  private endPreview = () => {}

  constructor(private readonly before: AlarmSoundChoice | undefined) {
    super()
    this.selected = before?.type === 'voice' ? 'voice' : before?.ringtone
    this.voice = before?.type === 'voice' ? before.voice : undefined
  }

  override onClose(): void {
    super.onClose()
    this.stopPreview()
  }

  @computed get isVoiceSelected(): boolean {
    return this.selected === 'voice' && this.voice !== undefined
  }

  @action onVoiceNoteSelect(): void {
    this.stopPreview()
    this.selected = this.selected === 'voice' ? undefined : 'voice'
  }

  /** Selects a ringtone and plays it. A second tap stops it and clears the selection. */
  @action onRingtoneSelect(ringtone: Ringtone): void {
    this.stopPreview()
    this.selected = this.selected === ringtone ? undefined : ringtone
    if (this.selected) this.endPreview = playSound(soundFileOf(ringtone))
  }

  @action keepVoice(recording: File): void {
    this.voice = recording
    this.selected = 'voice'
  }

  @action deleteVoice(): void {
    this.voice = undefined
  }

  stopPreview(): void {
    this.endPreview()
  }

  async onSoundSave(): Promise<void> {
    const sound = this.chosen
    if (sound) await find('Navigator').backFrom('/alarmSound', sound)
    else ToastUtils.showToastInfo(t('please_select_alarm_sound'))
  }

  private get chosen(): AlarmSoundChoice | undefined {
    const { before, selected, voice } = this
    if (selected !== 'voice') return selected && { type: 'ringtone', ringtone: selected }
    if (before?.type === 'voice' && before.voice === voice) return before
    return voice ? voiceSound(voice) : undefined
  }
}
