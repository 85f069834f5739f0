import { useVirtualizer } from '@tanstack/react-virtual'
import { observer } from 'mobx-react-lite'
import { useRef } from 'react'
import { t } from '@/core/texts/translations'
import type { ChatUserModel } from '../people/ChatUserModel'
import { MemberAvatar } from '../people/MemberAvatar'
import styles from './MentionSuggestions.module.css'

interface Props {
  members: readonly ChatUserModel[]
  /** More members may still load. */
  isLoading: boolean
  onChoose: (member: ChatUserModel) => void
}

const ROW = 50
const HEIGHT = 250

/** The members whose names match the text after an "@". */
export const MentionSuggestions = observer(function MentionSuggestions(props: Props) {
  const { members, isLoading, onChoose } = props
  const list = useRef<HTMLDivElement>(null)
  const virtualizer = useVirtualizer({
    count: members.length,
    getScrollElement: () => list.current,
    estimateSize: () => ROW,
    initialRect: { width: innerWidth, height: HEIGHT },
  })
  return (
    <div
      ref={list}
      className={styles.list}
      role="listbox"
      aria-label={t('mention')}
      // Keeps the focus in the text field, so that the keyboard stays open.
      onPointerDown={(event) => event.preventDefault()}
    >
      <div style={{ height: virtualizer.getTotalSize() }}>
        {virtualizer.getVirtualItems().map(({ index, start }) => {
          const member = members[index]!
          return (
            <button
              key={member.phone}
              type="button"
              role="option"
              aria-selected={false}
              className={styles.member}
              style={{ height: ROW, transform: `translateY(${start}px)` }}
              onClick={() => onChoose(member)}
            >
              <MemberAvatar member={member} radius={17.5} />
              <bdi>{member.username}</bdi>
            </button>
          )
        })}
      </div>
      {isLoading && (
        <p className={styles.loading} role="status">
          {t('loading')}
        </p>
      )}
    </div>
  )
})
