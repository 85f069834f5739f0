import type { ReactNode } from 'react'
import { find } from '@/core/registry'
import { t } from '@/core/texts/translations'
import type { Callee } from '@/features/calls/Call'
import { Button } from '@/ui/form/Button'
import { Picture } from '@/ui/pictures/Picture'
import type { PictureName } from '@/ui/pictures/pictures'
import styles from './AboutPerson.module.css'

interface Props {
  name: string
  about?: string
  /** Short facts, such as role and user name. */
  chips: readonly string[]
  /** Buttons for calls and chat. */
  children?: ReactNode
}

/** The part of a profile below the picture. */
export function AboutPerson({ name, about, chips, children }: Props) {
  return (
    <>
      <h1 className={styles.name}>
        <bdi>{name}</bdi>
      </h1>
      {about && <p className={styles.about}>{about}</p>}
      <div className={styles.chips}>
        {chips.map((chip) => (
          <bdi key={chip}>{chip}</bdi>
        ))}
      </div>
      {children && <div className={styles.ways}>{children}</div>}
    </>
  )
}

/** A round button for a call or the chat. */
export function WayButton(props: { picture: PictureName; label: string; onClick: () => unknown }) {
  const { picture, label, onClick } = props
  return (
    <Button className={styles.way} aria-label={label} onClick={() => onClick()}>
      <Picture name={picture} size={22} />
    </Button>
  )
}

/** The buttons for a voice call and a video call. */
export function CallButtons({ callee }: { callee: Callee }) {
  const dial = (isVideo: boolean) => find('CallUtils').dial(isVideo, callee)
  return (
    <>
      <WayButton picture="call-voice" label={t('voice_call')} onClick={() => dial(false)} />
      <WayButton picture="call-video" label={t('video_call')} onClick={() => dial(true)} />
    </>
  )
}

interface ChatProps {
  /** The page with this button. */
  page: '/contactDetailPage' | '/childDetailPage'
  peerNumber: string
}

/** Opens the chat, or goes back to it if the user came from there. */
export function ChatButton({ page, peerNumber }: ChatProps) {
  const open = async () => {
    const pages = find('Navigator')
    const isBelow = pages.argumentOf('/ChatPage', 1)?.peerNumber === peerNumber
    if (isBelow) await pages.backFrom(page)
    else await pages.open('/ChatPage', { peerNumber })
  }
  return <WayButton picture="chat-solid" label={t('chat')} onClick={open} />
}
