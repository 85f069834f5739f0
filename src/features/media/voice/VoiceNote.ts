import { action, observable } from 'mobx'
import { t } from '@/core/texts/translations'
import { haptics } from '@/platform/device/haptics'
import { ToastUtils } from '@/ui/dialogs/ToastUtils'
import { fileSizeError } from '../fileSizeError'
import { HeldVoice } from './HeldVoice'
import type { VoiceRecorder } from './VoiceRecorder'

/** So near to the edge where the text begins, letting go throws the recording away. */
const CANCEL_WITHIN = 130

/** What the finger on the microphone does: speak while it rests, slide away to cancel. */
export class VoiceNote extends HeldVoice {
  @observable accessor isCancelArmed = false

  onSend?: (recording: File) => unknown

  /** How far the finger is from the edge where the text begins. */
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
