import { when } from 'mobx'
import { observer } from 'mobx-react-lite'
import { useEffect } from 'react'
import { find } from '@/core/registry'
import { EmojiKeyboard } from '@/features/emoji/EmojiKeyboard'
import { CustomAvatar } from '@/ui/pictures/CustomAvatar'
import { QuiroMomentsCommentAudioWaves } from './QuiroMomentsCommentAudioWaves'
import type { QuiroMomentsCommentController } from './QuiroMomentsCommentController'
import { QuiroMomentsCommentControls } from './QuiroMomentsCommentControls'
import styles from './QuiroMomentsPostCommentTextField.module.css'
import { QuiroMomentsTextField } from './QuiroMomentsTextField'

interface Props {
  controller: QuiroMomentsCommentController
  onClose: () => void
}

/** The comment field, right above the keyboard. */
export const QuiroMomentsPostCommentTextField = observer(function CommentTextField(props: Props) {
  const { controller, onClose } = props
  const { newCommentType } = controller
  useEffect(() => {
    controller.onReady()
    const stopWaiting = when(() => controller.isOver, onClose)
    return () => {
      stopWaiting()
      controller.onClose()
    }
  }, [controller, onClose])

  return (
    <div className={styles.sheet} data-below-toasts>
      <div className={styles.capsule}>
        <CustomAvatar size={25} avatar={find('Session').userModel?.avatar} />
        <div className={styles.words}>
          <QuiroMomentsTextField controller={controller} />
          {newCommentType === 'voice' && <QuiroMomentsCommentAudioWaves controller={controller} />}
        </div>
        <QuiroMomentsCommentControls controller={controller} />
      </div>
      {newCommentType === 'emoji' && (
        <EmojiKeyboard
          source="shoutout"
          onEmojiTap={(emoji) => controller.onEmojiTap(emoji)}
          onBackspaceTap={() => controller.onBackspaceTap()}
        />
      )}
    </div>
  )
})
