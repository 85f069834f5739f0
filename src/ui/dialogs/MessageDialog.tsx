import { t } from '@/core/texts/translations'
import { CustomButton } from '../form/CustomButton'
import { Drawing } from '../pictures/Drawing'
import { dialogStack, type DialogOptions } from './dialogStack'
import styles from './Dialog.module.css'

/** Shows a message until the user taps OK, also if its page closes meanwhile. */
export async function showMessageDialog(
  message: string,
  options: Pick<DialogOptions, 'canDismiss' | 'outlivesAccount'> = {},
): Promise<void> {
  await dialogStack.open((close) => <MessageDialog message={message} onOk={() => close()} />, {
    ...options,
    outlivesPage: true,
    label: t('error'),
    corner: 5,
  })
}

function MessageDialog({ message, onOk }: { message: string; onOk: () => void }) {
  return (
    <div className={styles.centred}>
      <Drawing name="crying-kid" style={{ width: 54, height: 70 }} />
      <h2>{t('error')}</h2>
      <p>{message}</p>
      <CustomButton look="quiet" onClick={onOk}>
        {t('ok')}
      </CustomButton>
    </div>
  )
}
