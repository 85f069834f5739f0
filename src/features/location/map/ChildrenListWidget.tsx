import { observer } from 'mobx-react-lite'
import { useState } from 'react'
import { t } from '@/core/texts/translations'
import { deviceInFocus } from '@/features/people/deviceInFocus'
import { bindPhone, bindWatch } from '@/features/people/records/childDevices'
import type { ChildModelListItem } from '@/features/people/records/ChildModelListItem'
import { SearchTextField } from '@/ui/form/SearchTextField'
import { Rows } from '@/ui/lists/Rows'
import { ChildTileWidget } from './ChildTileWidget'
import styles from './ChildrenListWidget.module.css'

interface Props {
  list: readonly ChildModelListItem[]
  onTap: (child: ChildModelListItem) => unknown
}

/** A list of the children who have a watch or phone, with a search field. */
export const ChildrenListWidget = observer(function ChildrenListWidget({ list, onTap }: Props) {
  const [term, setTerm] = useState<string>()
  const shown = list
    .filter((child) => bindWatch(child) || bindPhone(child))
    .filter(
      ({ username }) =>
        term === undefined || username?.toLowerCase().includes(term.trim().toLowerCase()),
    )
  return (
    <>
      <header className={styles.header}>
        <h2>{t('on_the_map')}</h2>
        <SearchTextField onChange={setTerm} />
      </header>
      <Rows of={shown} keyOf={({ token }) => token}>
        {(child) => {
          const device = deviceInFocus({ ...child, watchInFocus: bindWatch(child) })
          return (
            <ChildTileWidget
              avatar={child.avatar}
              name={child.name}
              address={device.childAddress}
              accuracy={device.locationAccuracyText}
              moment={device.childLocDate}
              onTap={() => onTap(child)}
            />
          )
        }}
      </Rows>
      {shown.length === 0 && (
        <p className={styles.nobody}>{t(term ? 'nosearchresult' : 'no_data')}</p>
      )}
    </>
  )
})
