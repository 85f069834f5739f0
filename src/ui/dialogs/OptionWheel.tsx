import { useState } from 'react'
import { IonPicker, IonPickerColumn, IonPickerColumnOption } from '../ionic/IonPicker'
import { dialogStack } from './dialogStack'
import styles from './OptionWheel.module.css'
import { SheetHeader } from './SheetHeader'

export interface SelectOption {
  id: number
  label?: string
}

/** Ends with the chosen option, or with nothing when the wheel was left. */
export function showPicker(
  title: string,
  options: readonly SelectOption[],
  currentOption?: SelectOption,
): Promise<SelectOption | undefined> {
  return dialogStack.open<SelectOption>(
    (close) => (
      <OptionWheel title={title} options={options} currentOption={currentOption} onClose={close} />
    ),
    { form: 'sheet', label: title },
  )
}

interface Props {
  title: string
  options: readonly SelectOption[]
  currentOption?: SelectOption
  onClose: (chosen?: SelectOption) => void
}

function OptionWheel({ title, options, currentOption, onClose }: Props) {
  const [selected, setSelected] = useState(
    () => options.find(({ id }) => id === currentOption?.id) ?? options[0],
  )
  return (
    <>
      <SheetHeader title={title} onCancel={() => onClose()} onDone={() => onClose(selected)} />
      <IonPicker className={styles.wheel}>
        <IonPickerColumn
          value={selected?.id}
          aria-label={title}
          onIonChange={({ detail }) => setSelected(options.find(({ id }) => id === detail.value))}
        >
          {options.map(({ id, label }) => (
            <IonPickerColumnOption key={id} value={id}>
              {label}
            </IonPickerColumnOption>
          ))}
        </IonPickerColumn>
      </IonPicker>
    </>
  )
}
