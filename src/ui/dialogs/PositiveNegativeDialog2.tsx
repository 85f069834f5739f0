import { CustomButton } from '../form/CustomButton'
import { dialogStack } from './dialogStack'
import styles from './Dialog.module.css'

interface Question {
  title: string
  message: string
  positive: string
  negative: string
}

/** Proposes one thing; everything else leaves it. */
export async function showPositiveNegativeDialog2(question: Question): Promise<boolean> {
  const { title, message, positive, negative } = question
  const answer = await dialogStack.open<boolean>(
    (close) => (
      <div className={styles.aligned}>
        <h2>{title}</h2>
        <p>{message}</p>
        <div className={styles.below}>
          <CustomButton look="light" onClick={() => close(true)}>
            {positive}
          </CustomButton>
          <CustomButton look="plain" onClick={() => close(false)}>
            {negative}
          </CustomButton>
        </div>
      </div>
    ),
    { label: title },
  )
  return answer === true
}
