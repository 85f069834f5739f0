import { observer } from 'mobx-react-lite'
import { focusWhenShown } from '@/ui/form/focusWhenShown'
import { CustomCachedNetworkImage } from '@/ui/pictures/CustomCachedNetworkImage'
import type { QuiroMomentsCommentController } from './QuiroMomentsCommentController'
import styles from './QuiroMomentsPostCommentTextField.module.css'

/** The text field, or the chosen emoji. */
export const QuiroMomentsTextField = observer(function QuiroMomentsTextField(props: {
  controller: QuiroMomentsCommentController
}) {
  const { controller } = props
  const { newCommentType, emojiis, text } = controller
  if (newCommentType === 'emoji')
    return emojiis.map((address, place) => (
      <CustomCachedNetworkImage key={place} address={address} width={24} height={24} />
    ))
  const isSpoken = newCommentType === 'voice'
  return (
    <input
      ref={focusWhenShown}
      className={isSpoken ? styles.silent : undefined}
      value={text}
      dir={text ? 'auto' : undefined}
      placeholder={isSpoken ? '' : controller.label}
      aria-label={controller.label}
      autoCapitalize="sentences"
      enterKeyHint="send"
      onChange={({ target, nativeEvent }) =>
        controller.onChanged(target.value, (nativeEvent as InputEvent).isComposing)
      }
      onCompositionEnd={({ currentTarget }) => controller.onChanged(currentTarget.value)}
      onKeyDown={({ key, nativeEvent }) => {
        if (key === 'Enter' && !nativeEvent.isComposing) void controller.onConfirmTap()
      }}
    />
  )
})
