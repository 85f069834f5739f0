import { observer } from 'mobx-react-lite'
import { useRef, type ReactNode } from 'react'
import { t } from '@/core/texts/translations'
import type { StateListController } from '@/ui/controllers/StateListController'
import { IonContent } from '@/ui/ionic/IonContent'
import { RefreshableList } from '@/ui/lists/RefreshableList'
import { Rows } from '@/ui/lists/Rows'
import { CustomAppBar } from '@/ui/page/CustomAppBar'
import { IconButton } from '@/ui/page/IconButton'
import type { DrawingName } from '@/ui/pictures/drawings'
import { iconOf } from '@/ui/pictures/pictures'
import { ViewStateEmptyWidget } from '@/ui/states/ViewStateEmptyWidget'
import { useTutorial } from '@/ui/tutorial/useTutorial'

export interface SettingListLook {
  title: string
  /** Shown if the list is empty, instead of the general message. */
  empty?: { image: DrawingName; message: string }
  /** Explains the plus button, once on each phone. */
  tutorial?: { text: string; wasShown: boolean; remember: () => Promise<void> }
}

interface Props<T> extends SettingListLook {
  controller: StateListController<T>
  entries: readonly T[]
  onAdd: () => unknown
  /** Draws one entry. */
  children: (entry: T) => ReactNode
}

const noTutorial = { text: '', wasShown: true, remember: async () => {} }

/** A list of settings of a watch, with a button to add one. */
export const SettingListPage = observer(function SettingListPage<T extends { id?: number }>(
  props: Props<T>,
) {
  const { title, controller, entries, empty, tutorial = noTutorial, onAdd, children } = props
  const add = useRef<HTMLSpanElement>(null)
  const { text, ...once } = tutorial
  useTutorial({ ...once, targets: [{ at: add, text }] })
  return (
    <>
      <CustomAppBar
        title={title}
        actions={
          <span ref={add}>
            <IconButton icon={iconOf('plus')!} label={t('add')} onClick={onAdd} />
          </span>
        }
      />
      <IonContent>
        <RefreshableList
          controller={controller}
          viewEmpty={empty && <ViewStateEmptyWidget {...empty} />}
        >
          {() => (
            <Rows of={entries} keyOf={({ id }) => id}>
              {children}
            </Rows>
          )}
        </RefreshableList>
      </IonContent>
    </>
  )
})
