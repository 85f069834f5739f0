import { t } from '@/core/texts/translations'
import { dialogStack } from '@/ui/dialogs/dialogStack'
import { CustomButton } from '@/ui/form/CustomButton'
import styles from './chooseRestart.module.css'

/** Asks for confirmation. Resolves to whether to restart the watch. */
export async function chooseRestart(): Promise<boolean> {
  const title = t('restart_watch_remotely')
  const answer = await dialogStack.open<boolean>(
    (close) => (
      <div className={styles.sheet}>
        <h2>{title}</h2>
        <CustomButton isWide onClick={() => close(true)}>
          {t('restart_now')}
        </CustomButton>
        <CustomButton isWide look="quiet" onClick={() => close(false)}>
          {t('cancel')}
        </CustomButton>
      </div>
    ),
    { form: 'sheet', label: title },
  )
  return answer === true
}
