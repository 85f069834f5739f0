import { t } from '@/core/texts/translations'
import { Button } from '@/ui/form/Button'
import styles from './QuiroMomentsPopUp.module.css'

interface Props {
  title: string
  message: string
  actionLabel: string
  action: () => unknown
  onCancel: () => void
}

/** Asks for confirmation. `action` has to close the dialog. */
export function QuiroMomentsPopUp({ title, message, actionLabel, action, onCancel }: Props) {
  return (
    <div className={styles.popUp}>
      <h2>{title}</h2>
      <p>{message}</p>
      <Button className={styles.action} onClick={action}>
        {actionLabel}
      </Button>
      <Button className={styles.cancel} onClick={onCancel}>
        {t('cancel')}
      </Button>
    </div>
  )
}
