import { t } from '@/core/texts/translations'
import { CustomButton } from '../form/CustomButton'
import { dialogStack, type DialogOptions } from './dialogStack'
import styles from './Dialog.module.css'

interface Question extends Pick<DialogOptions, 'canDismiss'> {
  title?: string
  message?: string
  confirm?: string
  cancel?: string
  /** Colours the button red, for actions that remove something. */
  isGrave?: boolean
}

/** Resolves to the answer, or to nothing when the user leaves the dialog. */
export function showDualButtonDialog(question: Question): Promise<boolean | undefined> {
  const { title, message, isGrave, canDismiss } = question
  const { confirm = t('confirm'), cancel = t('cancel') } = question
  return dialogStack.open<boolean>(
    (close) => (
      <div className={`${styles.aligned} ${styles.roomy}`}>
        {title && <h2>{title}</h2>}
        {message && <p>{message}</p>}
        <div className={styles.sideBySide}>
          <CustomButton look="quiet" onClick={() => close(false)}>
            {cancel}
          </CustomButton>
          <CustomButton look={isGrave ? 'danger' : 'raised'} onClick={() => close(true)}>
            {confirm}
          </CustomButton>
        </div>
      </div>
    ),
    { label: title || message || confirm, corner: 10, canDismiss },
  )
}
