import {
  arrowRedoOutline,
  arrowUndoOutline,
  copyOutline,
  trash,
  trashOutline,
} from 'ionicons/icons'
import { observer } from 'mobx-react-lite'
import { useEffect, useRef, useState, type KeyboardEvent } from 'react'
import { t } from '@/core/texts/translations'
import { MessageType } from '@/platform/messages/ChatMessage'
import { Icon } from '@/ui/pictures/Icon'
import type { MenuAction, PressedBubble } from './MessageMenu'
import styles from './MessageMenuPopupGroup.module.css'
import { placeMenu } from './placeMenu'
import { ReactionEmoji } from './ReactionEmoji'
import { useChat } from './useChat'

const icons: Record<MenuAction, string> = {
  delete: trashOutline,
  dltforme: trashOutline,
  dltforeveryone: trash,
  reply: arrowUndoOutline,
  copy: copyOutline,
  forward: arrowRedoOutline,
}

const ENTRY = 48
const MARGIN = 8

/** Covers the chat while a message's menu is open, with the reactions, the message and the actions. */
export const MessageMenuPopupGroup = observer(function MessageMenuPopupGroup() {
  const { menu } = useChat()
  return menu.pressed ? <Popup pressed={menu.pressed} /> : null
})

function Popup({ pressed }: { pressed: PressedBubble }) {
  const chat = useChat()
  const { menu } = chat
  const { message, element } = pressed
  const actions = chat.menuActions(message)
  const hasReactions = chat.mayReact && message.type !== MessageType.call
  // Measured only once, since the list below may move.
  const [{ bubble, place }] = useState(() => {
    const rect = element.getBoundingClientRect()
    const space = {
      top: inset('top') + MARGIN,
      bottom: innerHeight - inset('bottom') - MARGIN,
      bubbleTop: rect.top,
      bubbleHeight: rect.height,
      menuHeight: actions.length * ENTRY,
      hasReactions,
    }
    return { bubble: rect, place: placeMenu(space) }
  })
  const isAtRight = bubble.left + bubble.width / 2 > innerWidth / 2
  const menuEntries = useRef<HTMLDivElement>(null)
  useEffect(() => moveFocus(element, menuEntries.current!), [element])
  const side = isAtRight ? { right: innerWidth - bubble.right } : { left: bubble.left }

  return (
    <div
      className={styles.backdrop}
      role="dialog"
      aria-modal
      aria-label={t('more')}
      onClick={() => menu.closeReplyMenu()}
      onKeyDown={(event) => (event.key === 'Escape' ? menu.closeReplyMenu() : keepFocus(event))}
    >
      {hasReactions && (
        <div className={styles.part} style={{ top: place.reactions, ...side }}>
          <ReactionEmoji />
        </div>
      )}
      <BubblePicture element={element} place={place} left={bubble.left} width={bubble.width} />
      <div
        ref={menuEntries}
        className={`${styles.part} ${styles.menu}`}
        style={{ top: place.menu, ...side }}
      >
        {actions.map((name) => (
          <button key={name} type="button" onClick={() => menu.run(name)}>
            {t(name)}
            <Icon icon={icons[name]} className="points-on" />
          </button>
        ))}
      </div>
    </div>
  )
}

/**
 * Moves the focus into the menu if it was opened by keyboard. After a touch the focus stays in the text
 * field, which keeps the phone's keyboard open.
 */
function moveFocus(bubble: HTMLElement, menu: HTMLElement): (() => void) | undefined {
  if (document.activeElement !== bubble) return
  menu.querySelector('button')?.focus()
  return () => bubble.focus()
}

/** Tab goes from the last button to the first, not to the covered chat. */
function keepFocus(event: KeyboardEvent<HTMLElement>): void {
  if (event.key !== 'Tab') return
  const buttons = [...event.currentTarget.querySelectorAll('button:not([inert] *)')]
  if (event.shiftKey) buttons.reverse()
  if (event.target !== buttons.at(-1)) return
  event.preventDefault()
  ;(buttons[0] as HTMLElement).focus()
}

interface PictureProps {
  element: HTMLElement
  place: { picture: number; height: number }
  left: number
  width: number
}

function BubblePicture({ element, place, left, width }: PictureProps) {
  const frame = useRef<HTMLDivElement>(null)
  useEffect(() => frame.current!.replaceChildren(pictureOf(element)), [element])
  return (
    <div
      ref={frame}
      className={styles.picture}
      inert
      style={{ top: place.picture, left, width, height: place.height }}
    />
  )
}

/** A copy that looks the same outside the list. The content of a canvas has to be copied separately. */
function pictureOf(element: HTMLElement): Node {
  const picture = element.cloneNode(true) as HTMLElement
  const canvases = element.querySelectorAll('canvas')
  picture.querySelectorAll('canvas').forEach((canvas, place) => {
    canvas.getContext('2d')?.drawImage(canvases[place]!, 0, 0)
  })
  const { backgroundColor, color, borderRadius } = getComputedStyle(element)
  Object.assign(picture.style, { backgroundColor, color, borderRadius, maxWidth: 'none' })
  return picture
}

/** px that the system covers on this side of the screen. */
function inset(side: 'top' | 'bottom'): number {
  const style = getComputedStyle(document.documentElement)
  return parseFloat(style.getPropertyValue(`--ion-safe-area-${side}`)) || 0
}
