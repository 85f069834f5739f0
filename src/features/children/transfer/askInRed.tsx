import { t } from '@/core/texts/translations'
import styles from '@/ui/dialogs/Dialog.module.css'
import { dialogStack } from '@/ui/dialogs/dialogStack'
import { CustomButton } from '@/ui/form/CustomButton'

/** Asks in red before withdrawing something that others have seen already. */
export async function askInRed(question: string): Promise<boolean> {
  const answer = await dialogStack.open<boolean>(
    (close) => (
      <div className={styles.centred}>
        <p style={{ color: 'var(--alarm-text)' }}>{question}</p>
        <div className={styles.sideBySide}>
          <CustomButton look="quiet" onClick={() => close(false)}>
            {t('cancel')}
          </CustomButton>
          <CustomButton look="danger" onClick={() => close(true)}>
            {t('confirm')}
          </CustomButton>
        </div>
      </div>
    ),
    { label: question, corner: 10 },
  )
  return answer === true
}
