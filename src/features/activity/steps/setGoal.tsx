import { useState } from 'react'
import { t } from '@/core/texts/translations'
import { dialogStack } from '@/ui/dialogs/dialogStack'
import { SheetHeader } from '@/ui/dialogs/SheetHeader'
import { focusWhenShown } from '@/ui/form/focusWhenShown'
import styles from './setGoal.module.css'
import type { StepsTopController } from './StepsTopController'

/** Asks for the daily goal. The sheet closes once it is saved. */
export async function setGoal(controller: StepsTopController): Promise<void> {
  await dialogStack.open((close) => <GoalSheet controller={controller} onClose={close} />, {
    form: 'sheet',
    label: t('set_goal'),
  })
}

function GoalSheet(props: { controller: StepsTopController; onClose: () => void }) {
  const { controller, onClose } = props
  const [goal, setGoalText] = useState('')
  const save = async () => {
    if (goal && (await controller.setStepsGoal(Number(goal)))) onClose()
  }
  return (
    <>
      <SheetHeader title={t('set_goal')} onCancel={onClose} onDone={save} done={t('save')} />
      <input
        className={styles.goal}
        value={goal}
        inputMode="numeric"
        maxLength={6}
        aria-label={t('set_goal')}
        ref={focusWhenShown}
        onChange={({ target }) => setGoalText(target.value.replace(/\D/g, ''))}
      />
    </>
  )
}
