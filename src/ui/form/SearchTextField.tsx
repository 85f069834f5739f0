import { IonIcon } from '@ionic/react'
import { close } from 'ionicons/icons'
import { observer } from 'mobx-react-lite'
import { useState } from 'react'
import { t } from '@/core/texts/translations'
import styles from './SearchTextField.module.css'

interface Props {
  /** For a search that others can change too. */
  text?: string
  onChange: (text: string) => void
}

/** Tells the whole text after each change. */
export const SearchTextField = observer(function SearchTextField(props: Props) {
  const { onChange } = props
  const [typed, setTyped] = useState('')
  const { text = typed } = props
  const change = (next: string) => {
    setTyped(next)
    onChange(next)
  }
  return (
    <div className={styles.field}>
      <input
        type="text"
        inputMode="search"
        value={text}
        placeholder={t('search')}
        aria-label={t('search')}
        onChange={({ target }) => change(target.value)}
      />
      {text.trim() && (
        <button type="button" aria-label={t('clear')} onClick={() => change('')}>
          <IonIcon icon={close} aria-hidden="true" />
        </button>
      )}
    </div>
  )
})
