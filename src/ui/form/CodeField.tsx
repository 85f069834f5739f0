import { observer } from 'mobx-react-lite'
import { plainDigits } from '@/core/plainDigits'
import styles from './CodeField.module.css'
import { focusWhenShown } from './focusWhenShown'
import type { TextInput } from './TextInput'

interface Props {
  controller: TextInput
  /** What a screen reader calls the field. */
  label: string
  /** Runs when the code is complete, and again after each change to a complete code. */
  onComplete: (code: string) => unknown
}

const LENGTH = 6
const cells = Array.from({ length: LENGTH }, (_, place) => place)

/** Input for a one-time code, with a cell for each digit. */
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
