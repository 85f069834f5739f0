import { observer } from 'mobx-react-lite'
import { useId, type ChangeEvent, type HTMLInputTypeAttribute, type ReactNode } from 'react'
import { DialogUtils, type DateRange } from '../dialogs/DialogUtils'
import { Picture } from '../pictures/Picture'
import type { PictureName } from '../pictures/pictures'
import styles from './CustomTextField.module.css'
import { focusNextField } from './focusNextField'
import { focusWhenShown } from './focusWhenShown'
import type { TextInput } from './TextInput'
import { useOnce } from './useOnce'

interface Props {
  controller: TextInput
  hintText?: string
  /** What a screen reader calls the field; without it, the hint. */
  label?: string
  /** A date is chosen, not typed. */
  type?: HTMLInputTypeAttribute
  /** The days that can be chosen in a date field. */
  dates?: DateRange
  /** Makes the field a button: its value is chosen elsewhere. */
  onTap?: () => unknown
  autoComplete?: string
  autoCapitalize?: 'words' | 'sentences' | 'characters'
  autoFocus?: boolean
  prefixImage?: PictureName
  prefix?: ReactNode
  suffix?: ReactNode
  /** The unit of a number. The keyboard then shows only digits. */
  unit?: string
  /** More than one for longer texts. */
  lines?: number
  look?: 'round' | 'square' | 'filled'
  isCentered?: boolean
  isDisabled?: boolean
  /** Called by the keyboard's Enter key, which otherwise moves to the next field. */
  onDone?: () => unknown
}

export const CustomTextField = observer(function CustomTextField(props: Props) {
  const { controller, hintText, label = hintText, type = 'text', dates, lines = 1 } = props
  const {
    prefixImage,
    prefix,
    unit,
    suffix = unit,
    look = 'round',
    isCentered,
    isDisabled,
    onDone,
  } = props
  const errorId = useId()

  const chooseDate = async () => {
    const date = await DialogUtils.showDatePickerDialog(label, {
      initialDate: controller.text || undefined,
      ...dates,
    })
    if (date) controller.change(date)
  }
  const choose = useOnce(type === 'date' ? chooseDate : props.onTap)
  const isChosen = type === 'date' || !!props.onTap

  const field = {
    value: controller.text,
    placeholder: hintText,
    'aria-label': label,
    'aria-invalid': !!controller.error,
    'aria-describedby': errorId,
    autoComplete: props.autoComplete,
    autoCapitalize: props.autoCapitalize ?? 'none',
    inputMode: unit ? ('decimal' as const) : undefined,
    ref: props.autoFocus ? focusWhenShown : undefined,
    disabled: isDisabled,
    onChange: (event: ChangeEvent<HTMLInputElement | HTMLTextAreaElement>) =>
      changeAndKeepPlace(controller, event.target),
  }

  return (
    <div>
      <label className={`${styles.field} ${styles[look]} ${isCentered ? styles.centered : ''}`}>
        {prefixImage && <Picture name={prefixImage} size={20} className={styles.picture} />}
        {prefix && <bdi>{prefix}</bdi>}
        {lines > 1 ? (
          <textarea {...field} rows={lines} />
        ) : (
          <input
            {...field}
            {...(isChosen && { readOnly: true, onClick: () => void choose() })}
            type={isChosen ? 'text' : type}
            enterKeyHint={onDone ? 'done' : 'next'}
            onKeyDown={(event) => {
              if (event.key !== 'Enter' || event.nativeEvent.isComposing) return
              event.preventDefault()
              if (isChosen) void choose()
              else if (onDone) void onDone()
              else focusNextField(event.currentTarget)
            }}
          />
        )}
        {suffix}
      </label>
      <p id={errorId} className={styles.error} role={controller.error && 'alert'}>
        {controller.error}
      </p>
    </div>
  )
})

/** Restores the cursor, which jumps to the end when a formatter removes something. */
function changeAndKeepPlace(
  controller: TextInput,
  element: HTMLInputElement | HTMLTextAreaElement,
): void {
  const typed = element.value
  const place = element.selectionStart
  controller.change(typed)
  const removed = typed.length - controller.text.length
  if (removed <= 0 || place === null) return
  const next = Math.max(0, place - removed)
  requestAnimationFrame(() => element.setSelectionRange(next, next))
}
