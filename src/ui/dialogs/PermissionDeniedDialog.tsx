import { CustomButton } from '../form/CustomButton'
import { dialogStack } from './dialogStack'
import styles from './Dialog.module.css'

interface Explanation {
  title: string
  description: string
  positive: string
  negative: string
}

/** Says what a refused permission is needed for; true when the user wants to allow it. */
export async function showPermissionDeniedDialog(explanation: Explanation): Promise<boolean> {
  const { title, description, positive, negative } = explanation
  const answer = await dialogStack.open<boolean>(
    (close) => (
      <div className={styles.centred}>
        <h2>{title}</h2>
        <p>{description}</p>
        <div className={styles.below}>
          <CustomButton onClick={() => close(true)}>{positive}</CustomButton>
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
