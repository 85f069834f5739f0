import type { CSSProperties } from 'react'
import { CustomAvatar } from '@/ui/pictures/CustomAvatar'
import { getInitials, getNickname, type Member } from './Member'
import styles from './MemberAvatar.module.css'

interface Props {
  member: Member
  radius: number
  /** The look of the initials. */
  style?: CSSProperties
}

/** The round picture of a member, or the initials where there is none. */
export function MemberAvatar({ member, radius, style }: Props) {
  const { aliasAvatar, avatar } = member
  const size = 2 * radius
  if (aliasAvatar || avatar) return <CustomAvatar size={size} avatar={avatar} file={aliasAvatar} />
  return (
    <span
      className={styles.initials}
      style={{ width: size, height: size, fontSize: radius * 0.8, ...style }}
      aria-hidden
    >
      {getInitials(getNickname(member))}
    </span>
  )
}
