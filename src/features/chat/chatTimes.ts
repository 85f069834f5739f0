import { differenceInCalendarDays } from 'date-fns'
import { clockTime } from '@/core/dates/clockTime'
import { DateManager } from '@/core/dates/DateManager'
import { localForm } from '@/core/dates/localForm'
import { t, translations } from '@/core/texts/translations'
import type { ChatUserModel } from './people/ChatUserModel'
import type { ChatStatusData } from './private/ChatStatusData'

/** The line below the other member's name: typing, online or the last visit, if there was one. */
export function getPeerStatus(
  peer: ChatUserModel,
  { peerOnline, peerLastSeen }: ChatStatusData,
  currentUserId: string,
): string {
  if (peerOnline) return t(peer.phoneNo === currentUserId ? 'typing' : 'online')
  if (!peerLastSeen) return ''
  const time = getMessageTextTimestamp(peerLastSeen)
  return `${t('lastseen')} ${getWhen(new Date(peerLastSeen))}, ${time}`
}

/** Today, yesterday, or the day and month. */
export function getWhen(time: Date): string {
  return nameOfDay(time) ?? localForm(time, { month: 'short', day: 'numeric' })
}

/** The day of a chat's last message, for the list of chats: today, yesterday or the date. */
export function getTime(timestamp: number): string {
  const time = new Date(timestamp)
  const pattern = translations.languageOnScreen === 'ko' ? 'yyyy/MM/dd' : 'dd/MM/yyyy'
  return nameOfDay(time) ?? DateManager.formatDateToString(time, pattern)
}

function nameOfDay(time: Date): string | undefined {
  const days = differenceInCalendarDays(new Date(), time)
  if (days === 0) return t('today')
  return days === 1 ? t('yesterday') : undefined
}

/** The clock time of a message. */
export function getMessageTextTimestamp(timestamp: number): string {
  return clockTime(timestamp)
}
