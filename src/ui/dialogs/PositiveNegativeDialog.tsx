import { CustomButton } from '../form/CustomButton'
import { dialogStack } from './dialogStack'
import styles from './Dialog.module.css'

interface Question {
  title?: string
  message: string
  positive: string
  negative: string
  outlivesAccount?: boolean
}

/** A question that only its two buttons can close. */
export async function showPositiveNegativeDialog(question: Question): Promise<boolean> {
  const { title, message, positive, negative, outlivesAccount } = question
  const answer = await dialogStack.open<boolean>(
    (close) => (
      <div className={styles.centred}>
        {title && <h2>{title}</h2>}
        <p>{message}</p>
        <div className={styles.sideBySide}>
          <CustomButton look="quiet" isSmall onClick={() => close(true)}>
            {positive}
          </CustomButton>
          <CustomButton look="quiet" isSmall onClick={() => close(false)}>
            {negative}
          </CustomButton>
        </div>
      </div>
    ),
    { canDismiss: false, label: title ?? message, corner: 5, outlivesAccount },
  )
  return answer === true
}
