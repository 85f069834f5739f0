import { mic, send, trashOutline } from 'ionicons/icons'
import { observer } from 'mobx-react-lite'
import { t } from '@/core/texts/translations'
import { holding } from '@/features/media/voice/useVoiceNote'
import { IonSpinner } from '@/ui/ionic/IonSpinner'
import { Icon } from '@/ui/pictures/Icon'
import { iconOf } from '@/ui/pictures/pictures'
import { CommentCharacterCount } from './CommentCharacterCount'
import type { QuiroMomentsCommentController } from './QuiroMomentsCommentController'
import styles from './QuiroMomentsPostCommentTextField.module.css'

interface Props {
  controller: QuiroMomentsCommentController
}

/** The buttons beside the text field: emoji, microphone, send. */
export const QuiroMomentsCommentControls = observer(function Controls({ controller }: Props) {
  const { newCommentType, isLoading, recordedFile, text } = controller
  const isWritten = newCommentType === 'emoji' || text !== '' || recordedFile
  return (
    // Keeps the focus in the text field, so that the keyboard stays open.
    <div className={styles.controls} onPointerDown={(event) => event.preventDefault()}>
      {newCommentType !== 'voice' && <CommentCharacterCount controller={controller} />}
      {newCommentType !== 'voice' && <ModeSwitch controller={controller} />}
      {recordedFile && !isLoading && (
        <button
          type="button"
          aria-label={t('discard_recording')}
          onClick={() => controller.resetVoiceDependicies()}
        >
          <Icon icon={trashOutline} />
        </button>
      )}
      {isLoading && <IonSpinner name="lines-small" />}
      {!isLoading && isWritten && (
        <button type="button" aria-label={t('send')} onClick={() => void controller.onConfirmTap()}>
          <Icon icon={send} className="points-on" />
        </button>
      )}
      {!isLoading && !isWritten && <Microphone controller={controller} />}
    </div>
  )
})

function ModeSwitch({ controller }: Props) {
  const isEmoji = controller.newCommentType === 'emoji'
  return (
    <button
      type="button"
      aria-label={t(isEmoji ? 'keyboard' : 'emoji')}
      onClick={() => (isEmoji ? controller.displayTextField() : controller.displayEmojis())}
    >
      <Icon icon={iconOf(isEmoji ? 'Chat-text' : 'Chat-emoji-face')!} />
    </button>
  )
}

function Microphone({ controller }: Props) {
  return (
    <button
      ref={holdSheet}
      type="button"
      className={styles.microphone}
      aria-label={t('record_voice')}
      {...holding({
        press: (distance) => controller.onLongPressStart(distance),
        slide: (distance) => controller.onLongPressMoveUpdate(distance),
        release: () => controller.onLongPressEnd(),
        discard: () => controller.resetVoiceDependicies(),
      })}
    >
      <Icon icon={mic} />
    </button>
  )
}

/** Keeps a drifting finger from dragging the sheet away during a recording. */
function holdSheet(button: HTMLElement | null): void {
  button?.addEventListener('touchstart', (event) => event.stopPropagation(), { passive: true })
}
