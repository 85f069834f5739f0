import { useEffect, useRef, useState, type ComponentProps, type KeyboardEvent } from 'react'
import { accountScope } from '@/core/accountScope'
import { IonPopover } from '../ionic/IonPopover'
import { CustomPopupMenuItem } from '../tiles/CustomPopupMenuItem'
import { IconButton } from './IconButton'
import styles from './PopupMenu.module.css'

interface Props {
  icon: string
  /** What a screen reader says of the button. */
  label: string
  entries: Omit<ComponentProps<typeof CustomPopupMenuItem>, 'hasDivider'>[]
}

/** A button in the app bar that opens a menu. */
export function PopupMenu({ icon, label, entries }: Props) {
  const popover = useRef<HTMLIonPopoverElement>(null)
  const [opened, setOpened] = useState<Event>()
  const [wasOpened, setWasOpened] = useState(false)
  if (opened && !wasOpened) setWasOpened(true)
  useEffect(() => {
    if (opened) return accountScope.hold(() => setOpened(undefined))
  }, [opened])
  return (
    <>
      <IconButton icon={icon} label={label} hasMenu onClick={setOpened} />
      {wasOpened && (
        <IonPopover
          ref={popover}
          className={styles.menu}
          isOpen={opened !== undefined}
          event={opened}
          // Ionic doesn't mirror it.
          alignment={document.dir === 'rtl' ? 'start' : 'end'}
          arrow={false}
          keepContentsMounted
          onIonPopoverDidPresent={() => popover.current?.querySelector('button')?.focus()}
          onIonPopoverDidDismiss={() => setOpened(undefined)}
        >
          <div role="menu" onKeyDown={moveByArrows}>
            {entries.map(({ onTap, ...entry }, place) => (
              <CustomPopupMenuItem
                key={entry.title}
                {...entry}
                hasDivider={place < entries.length - 1}
                onTap={async () => {
                  await popover.current?.dismiss()
                  await onTap()
                }}
              />
            ))}
          </div>
        </IonPopover>
      )}
    </>
  )
}

/** Screen readers tell the user to go through a menu with the arrow keys. */
function moveByArrows({ key, currentTarget }: KeyboardEvent<HTMLElement>): void {
  const entries = [...currentTarget.querySelectorAll('button')]
  const place = entries.findIndex((entry) => entry === document.activeElement)
  if (key === 'ArrowDown') entries[(place + 1) % entries.length]?.focus()
  if (key === 'ArrowUp') entries.at(place - 1)?.focus()
}
