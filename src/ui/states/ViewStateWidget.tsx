import { Button } from '../form/Button'
import { Drawing } from '../pictures/Drawing'
import type { DrawingName } from '../pictures/drawings'
import styles from './ViewStateWidget.module.css'

interface Props {
  image?: DrawingName
  message: string
  /** A hint under the message. */
  buttonText?: string
  /** Runs when the user taps anywhere on it. */
  onPressed?: () => unknown
}

/** Replaces a page's content with a picture, a message and a hint. */
export function ViewStateWidget({ image, message, buttonText, onPressed }: Props) {
  const View = onPressed ? Button : 'div'
  return (
    <View className={styles.view} {...(onPressed && { onClick: () => onPressed() })}>
      {image && <Drawing name={image} className={styles.picture} />}
      <span className={styles.message}>{message}</span>
      {buttonText && <span className={styles.hint}>{buttonText}</span>}
    </View>
  )
}
