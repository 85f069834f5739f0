import { t } from '@/core/texts/translations'
import { CustomButton } from '../form/CustomButton'
import { dialogStack } from './dialogStack'
import styles from './Dialog.module.css'

/** Shows a message with a title until the user closes it. */
export async function showNotice(title: string, message: string): Promise<void> {
  await dialogStack.open(
    (close) => (
      <div className={`${styles.aligned} ${styles.roomy}`}>
        <h2>{title}</h2>
        <p>{message}</p>
        <CustomButton isWide look="quiet" onClick={() => close()}>
          {t('close')}
        </CustomButton>
      </div>
    ),
    { label: title, corner: 10 },
  )
}
