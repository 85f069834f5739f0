import { SearchTextField } from '../form/SearchTextField'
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
  return (
    <>
      <div className={styles.search}>
        <SearchTextField onChange={onSearch} />
      </div>
      <ul className={styles.list}>
        {choices.map(({ value, start, end }, index) => (
          <li key={index}>
            <button onClick={() => void onChoose(value)}>
              <span>{start}</span>
              <span className={styles.end}>{end}</span>
            </button>
          </li>
        ))}
      </ul>
    </>
  )
}
