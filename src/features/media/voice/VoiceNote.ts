import { action, observable } from 'mobx'
import { t } from '@/core/texts/translations'
import { haptics } from '@/platform/device/haptics'
import { ToastUtils } from '@/ui/dialogs/ToastUtils'
import { fileSizeError } from '../fileSizeError'
import { HeldVoice } from './HeldVoice'
import type { VoiceRecorder } from './VoiceRecorder'

/** px from the side where text begins. Lifting the finger this close to it discards the recording. */
const CANCEL_WITHIN = 130

/** Records a voice message while the finger holds the button. Sliding away discards it. */
export class VoiceNote extends HeldVoice {
  @observable accessor isCancelArmed = false

  onSend?: (recording: File) => unknown

  /** `distance` is in px from the side of the screen where text begins. */
  @action slide(distance: number): void {
    const isArmed = this.isRecording && distance < CANCEL_WITHIN
    if (isArmed && !this.isCancelArmed) haptics.heavy()
    this.isCancelArmed = isArmed
  }

  async release(): Promise<void> {
    if (this.isCancelArmed) return this.discard()
    const spoken = await this.finish()
    if (!spoken) return
    const error = fileSizeError(spoken.recording)
    if (spoken.seconds < 1) ToastUtils.showToastInfo(t('you_speak_too_fast '))
    else if (error) ToastUtils.showToastWarning(error)
    else await this.onSend?.(spoken.recording)
  }

  @action protected override end(): Promise<VoiceRecorder | undefined> {
    this.isCancelArmed = false
    return super.end()
  }
}
