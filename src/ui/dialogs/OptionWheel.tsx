import { useState } from 'react'
import { IonPicker, IonPickerColumn, IonPickerColumnOption } from '../ionic/IonPicker'
import { dialogStack } from './dialogStack'
import { keepMouseFromSheet } from './keepMouseFromSheet'
import styles from './OptionWheel.module.css'
import { SheetHeader } from './SheetHeader'

export interface SelectOption {
  id: number
  label?: string
}

/** Resolves to the chosen option, or to nothing when the user leaves the wheel. */
export async function showPicker(
  title: string,
  options: readonly SelectOption[],
  currentOption?: SelectOption,
): Promise<SelectOption | undefined> {
  const chosen = await showWheels(title, [{ options, current: currentOption }])
  return chosen?.[0]
}

/** One of several wheels that stand side by side. */
interface Wheel {
  options: readonly SelectOption[]
  current?: SelectOption
}

/** Resolves to the chosen option of each wheel, or to nothing when the user leaves them. */
export function showWheels(
  title: string,
  wheels: readonly Wheel[],
): Promise<SelectOption[] | undefined> {
  return dialogStack.open<SelectOption[]>(
    (close) => <OptionWheels title={title} wheels={wheels} onClose={close} />,
    { form: 'sheet', label: title },
  )
}

interface Props {
  title: string
  wheels: readonly Wheel[]
  onClose: (chosen?: SelectOption[]) => void
}

function OptionWheels({ title, wheels, onClose }: Props) {
  const [selected, setSelected] = useState(() =>
    wheels.map(
      ({ options, current }) => options.find(({ id }) => id === current?.id) ?? options[0]!,
    ),
  )
  const choose = (wheel: number, id: unknown) => {
    const option = wheels[wheel]!.options.find((one) => one.id === id)
    if (option) setSelected((before) => before.with(wheel, option))
  }
  return (
    <>
      <SheetHeader title={title} onCancel={() => onClose()} onDone={() => onClose(selected)} />
      <IonPicker ref={keepMouseFromSheet} className={styles.wheel}>
        {wheels.map(({ options }, wheel) => (
          <IonPickerColumn
            key={wheel}
            value={selected[wheel]?.id}
            aria-label={title}
            onIonChange={({ detail }) => choose(wheel, detail.value)}
          >
            {options.map(({ id, label }) => (
              <IonPickerColumnOption key={id} value={id}>
                {label}
              </IonPickerColumnOption>
            ))}
          </IonPickerColumn>
        ))}
      </IonPicker>
    </>
  )
}
