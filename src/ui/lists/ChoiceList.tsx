import { useState } from 'react'
import { t } from '@/core/texts/translations'
import { Button } from '../form/Button'
import { SearchTextField } from '../form/SearchTextField'
import { ViewStateInfoWidget } from '../states/ViewStateInfoWidget'
import styles from './ChoiceList.module.css'

interface Choice<T> {
  value: T
  /** Shown at the start of the row, and in grey at its end. */
  start?: string
  end?: string
}

interface Props<T> {
  choices: Choice<T>[]
  onSearch: (term: string) => void
  onChoose: (value: T) => unknown
}

/** A searchable list from which one entry is chosen. */
export function ChoiceList<T>({ choices, onSearch, onChoose }: Props<T>) {
  const [hasSearched, setSearched] = useState(false)
  const search = (term: string) => {
    setSearched(term !== '')
    onSearch(term)
  }
  return (
    <>
      <div className={styles.search}>
        <SearchTextField onChange={search} />
      </div>
      {hasSearched && choices.length === 0 && <ViewStateInfoWidget message={t('nosearchresult')} />}
      <ul className={styles.list}>
        {choices.map(({ value, start, end }, index) => (
          <li key={index}>
            <Button onClick={() => onChoose(value)}>
              <bdi>{start}</bdi>
              <bdi className={styles.end}>{end}</bdi>
            </Button>
          </li>
        ))}
      </ul>
    </>
  )
}
