import { close } from 'ionicons/icons'
import { observer } from 'mobx-react-lite'
import { useState } from 'react'
import { t } from '@/core/texts/translations'
import { Icon } from '../pictures/Icon'
import styles from './SearchTextField.module.css'

interface Props {
  /** The text, where the page can change it too. */
  text?: string
  onChange: (text: string) => void
  /** Called on Enter, for pages that search only then. The field also takes the focus. */
  onSearch?: () => unknown
}

/** Reports the whole text after each change. */
export const SearchTextField = observer(function SearchTextField(props: Props) {
  const { onChange, onSearch } = props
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
        enterKeyHint="search"
        autoFocus={!!onSearch}
        value={text}
        placeholder={t('search')}
        aria-label={t('search')}
        onChange={({ target }) => change(target.value)}
        onKeyDown={({ key, nativeEvent, currentTarget }) => {
          if (key !== 'Enter' || nativeEvent.isComposing) return
          // Closes the keyboard, which would cover the results.
          currentTarget.blur()
          void onSearch?.()
        }}
      />
      {text.trim() && (
        <button type="button" aria-label={t('clear')} onClick={() => change('')}>
          <Icon icon={close} />
        </button>
      )}
    </div>
  )
})
