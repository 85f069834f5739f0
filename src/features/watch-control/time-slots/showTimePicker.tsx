import { useState } from 'react'
import { t } from '@/core/texts/translations'
import { dialogStack } from '@/ui/dialogs/dialogStack'
import { SheetHeader } from '@/ui/dialogs/SheetHeader'
import styles from './showTimePicker.module.css'
import type { TimeOfDay } from './timeOfDay'
import { TimeWheel } from './TimeWheel'

interface Times {
  from: TimeOfDay
  to: TimeOfDay
}

/** Resolves to the chosen times, or undefined if the user cancels. */
export function showTimePicker(title: string, times: Times): Promise<Times | undefined> {
  return dialogStack.open<Times>(
    (close) => <TimeSheet title={title} times={times} onClose={close} />,
    { form: 'sheet', label: title },
  )
}

function TimeSheet(props: { title: string; times: Times; onClose: (times?: Times) => void }) {
  const { title, times, onClose } = props
  const [from, setFrom] = useState(times.from)
  const [to, setTo] = useState(times.to)
  return (
    <>
      <SheetHeader
        title={title}
        onCancel={() => onClose()}
        onDone={() => onClose({ from, to })}
        done={t('save')}
      />
      <div className={styles.wheels}>
        <span>{t('fromTime')}</span>
        <span>{t('ToTime')}</span>
        <TimeWheel label={t('fromTime')} value={from} onChange={setFrom} />
        <TimeWheel label={t('ToTime')} value={to} onChange={setTo} />
      </div>
    </>
  )
}
