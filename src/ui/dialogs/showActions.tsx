import type { PictureName } from '../pictures/pictures'
import { dialogStack } from './dialogStack'
import { SheetRow } from './SheetRow'
import styles from './showActions.module.css'

export interface Action {
  name: string
  icon: PictureName
  /** Colours the action red, since it removes something. */
  isGrave?: boolean
  act: () => unknown
}

/** Lists actions in a sheet and runs the one that is tapped. */
export async function showActions(title: string, actions: readonly Action[]): Promise<void> {
  const chosen = await dialogStack.open<Action>(
    (close) => (
      <div className={styles.actions}>
        <h2 dir="auto">{title}</h2>
        {actions.map((action) => (
          <SheetRow
            key={action.name}
            icon={action.icon}
            isGrave={action.isGrave}
            onClick={() => close(action)}
          >
            {action.name}
          </SheetRow>
        ))}
      </div>
    ),
    { form: 'sheet', label: title },
  )
  await chosen?.act()
}
