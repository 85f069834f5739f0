import { arrowBack } from 'ionicons/icons'
import { observer } from 'mobx-react-lite'
import type { ReactNode } from 'react'
import { find } from '@/core/registry'
import { t } from '@/core/texts/translations'
import { Button } from '../form/Button'
import { Icon } from '../pictures/Icon'
import styles from './CustomAppBar.module.css'

interface Props {
  title?: ReactNode
  /** Makes the title larger. */
  header?: boolean
  centerTitle?: boolean
  showBack?: boolean
  /** Replaces going back one page. */
  onBack?: () => unknown
  actions?: ReactNode
  /** Makes the title a button, as in a chat. */
  onAppbarTap?: () => unknown
}

export const CustomAppBar = observer(function CustomAppBar(props: Props) {
  const { title, header, centerTitle = true, showBack = true, onBack, actions, onAppbarTap } = props
  const goBack = onBack ?? (() => find('Navigator').back())
  const look = header ? styles.header : styles.title
  return (
    <header className={`${styles.bar} ${centerTitle ? styles.centered : ''}`}>
      <div className={styles.side}>
        {showBack && (
          <Button className={styles.back} aria-label={t('back')} onClick={() => goBack()}>
            <Icon icon={arrowBack} />
          </Button>
        )}
      </div>
      {onAppbarTap ? (
        <h1 className={styles.tappable}>
          <Button className={styles.middle} onClick={() => onAppbarTap()}>
            <span className={look}>{title}</span>
          </Button>
        </h1>
      ) : (
        <div className={styles.middle}>{title && <h1 className={look}>{title}</h1>}</div>
      )}
      <div className={`${styles.side} ${styles.actions}`}>{actions}</div>
    </header>
  )
})
