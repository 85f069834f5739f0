import { observer } from 'mobx-react-lite'
import { plainDigits } from '@/core/plainDigits'
import styles from './CodeField.module.css'
import { focusWhenShown } from './focusWhenShown'
import type { TextInput } from './TextInput'

interface Props {
  controller: TextInput
  /** What a screen reader calls the field. */
  label: string
  /** Runs as soon as the last digit is there, and again when the code was changed. */
  onComplete: (code: string) => unknown
}

const LENGTH = 6
const cells = Array.from({ length: LENGTH }, (_, place) => place)

/** Takes a one-time code: a cell for each digit, which can be read for a moment only. */
export const CodeField = observer(function CodeField({ controller, label, onComplete }: Props) {
  const { text } = controller
  const change = (typed: string) => {
    controller.change(plainDigits(typed).replaceAll(/\D/g, '').slice(0, LENGTH))
    if (controller.text !== text && controller.text.length === LENGTH)
      void onComplete(controller.text)
  }
  return (
    <label className={styles.field}>
      <input
        ref={focusWhenShown}
        value={text}
        inputMode="numeric"
        autoComplete="one-time-code"
        aria-label={label}
        onChange={({ target }) => change(target.value)}
      />
      {cells.map((place) => (
        <span key={place} className={styles.cell} aria-hidden="true">
          {text[place] && <span className={styles.digit}>{text[place]}</span>}
        </span>
      ))}
    </label>
  )
})
