import { chevronBack, mic, send, trashOutline } from 'ionicons/icons'
import { observer } from 'mobx-react-lite'
import type { Ref } from 'react'
import { t } from '@/core/texts/translations'
import { AudioWave } from '@/features/media/voice/AudioWave'
import { minutesAndSeconds } from '@/features/media/voice/minutesAndSeconds'
import { useVoiceNote } from '@/features/media/voice/useVoiceNote'
import type { VoiceNote } from '@/features/media/voice/VoiceNote'
import { haptics } from '@/platform/device/haptics'
import { IconButton } from '@/ui/page/IconButton'
import { Icon } from '@/ui/pictures/Icon'
import { iconOf } from '@/ui/pictures/pictures'
import styles from './ChatInputBar.module.css'

interface Props {
  text: string
  /** A ref to the text field, to focus and blur it. */
  focusNode?: Ref<HTMLTextAreaElement>
  isEmojiKeyboardOpen: boolean
  onTextFieldTapped: () => void
  onFocusChange?: (hasFocus: boolean) => void
  onChanged: (text: string) => void
  onEmojiPressed: () => void
  onAttachmentPressed: () => void
  onGifPressed: () => void
  onSendPressed: () => void
  onSendVoice: (recording: File) => unknown
}

/**
 * The input bar of a chat: the text field, the microphone, and buttons for everything else that can be
 * sent. Formerly `BuildInputAndroid`.
 */
export const ChatInputBar = observer(function ChatInputBar(props: Props) {
  const { text, isEmojiKeyboardOpen, onSendVoice } = props
  const { voice, button: microphone } = useVoiceNote(onSendVoice)

  return (
    <div className={`${styles.bar} ${voice.isCancelArmed ? styles.armed : ''}`}>
      {voice.isRecording && <CancelHint isArmed={voice.isCancelArmed} />}
      <div className={styles.row}>
        <div className={styles.box}>
          <textarea
            ref={props.focusNode}
            className={styles.text}
            value={text}
            rows={1}
            // With `auto`, an empty field would start at the left in every language.
            dir={text ? 'auto' : undefined}
            autoCapitalize="sentences"
            placeholder={t('typmsg')}
            aria-label={t('typmsg')}
            onClick={props.onTextFieldTapped}
            onFocus={() => props.onFocusChange?.(true)}
            onBlur={() => props.onFocusChange?.(false)}
            onChange={(event) => props.onChanged(event.target.value)}
          />
          {text.length === 0 && (
            // Keeps the focus in the text field. Losing it would move the buttons away from the finger.
            <div className={styles.choices} onPointerDown={(event) => event.preventDefault()}>
              <IconButton
                icon={iconOf(isEmojiKeyboardOpen ? 'Chat-text' : 'Chat-emoji-face')!}
                label={t(isEmojiKeyboardOpen ? 'keyboard' : 'emoji')}
                onClick={props.onEmojiPressed}
              />
              <IconButton
                icon={iconOf('Chat-camera')!}
                label={t('camera')}
                onClick={props.onAttachmentPressed}
              />
              <IconButton
                icon={iconOf('Chat-giphy')!}
                label={t('gifs')}
                onClick={props.onGifPressed}
              />
            </div>
          )}
          {voice.isRecording && <Recording voice={voice} />}
        </div>
        {text.length > 0 ? (
          <button
            type="button"
            className={styles.action}
            aria-label={t('send')}
            // Keeps the focus in the text field, so that the keyboard stays open.
            onPointerDown={(event) => event.preventDefault()}
            onClick={() => {
              haptics.heavy()
              props.onSendPressed()
            }}
          >
            <Icon icon={send} className="points-on" />
          </button>
        ) : (
          <button
            type="button"
            className={`${styles.action} ${styles.microphone}`}
            aria-label={t('record_voice')}
            {...microphone}
          >
            <Icon icon={mic} />
          </button>
        )}
      </div>
    </div>
  )
})

function CancelHint({ isArmed }: { isArmed: boolean }) {
  return (
    <p className={styles.hint} role="status">
      <span className="points-on" aria-hidden="true">
        <Icon icon={chevronBack} />
        <Icon icon={chevronBack} />
        <Icon icon={chevronBack} />
      </span>
      {t(isArmed ? 'release_to_cancel' : 'slide_to_cancel')}
    </p>
  )
}

/** Covers the text field while a voice message is recorded. */
const Recording = observer(function Recording({ voice }: { voice: VoiceNote }) {
  return (
    <div className={styles.recording}>
      <button
        type="button"
        className={styles.discard}
        aria-label={t('discard_recording')}
        onClick={() => {
          haptics.heavy()
          void voice.discard()
        }}
      >
        <Icon icon={trashOutline} />
      </button>
      <div className={styles.pill}>
        <AudioWave levels={voice.levels} height={20} spacing={2.5} />
        <span role="timer">{minutesAndSeconds(voice.seconds)}</span>
      </div>
    </div>
  )
})
