import { differenceInCalendarDays } from 'date-fns'
import { DateManager } from '@/core/dates/DateManager'
import { momentOf } from '@/core/dates/momentOf'
import { find } from '@/core/registry'
import { isoLocaleMapping } from '@/core/texts/languageCodes'
import { t } from '@/core/texts/translations'
import type { ChatUserModel } from '@/features/groups/ChatUserModel'
import type { ChatStatusData } from './private/ChatStatusData'

/** What stands below the peer's name: typing, online or the last visit, if there was one. */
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
  return nameOfDay(time) ?? format(time, { month: 'short', day: 'numeric' })
}

/** When the last message of a chat was written, as the list of chats says it. */
export function getTime(timestamp: number): string {
  const time = new Date(timestamp)
  const pattern = find('LocalStorage').langId.trim() === 'kr' ? 'yyyy/MM/dd' : 'dd/MM/yyyy'
  return nameOfDay(time) ?? DateManager.formatDateToString(time, pattern)
}

function nameOfDay(time: Date): string | undefined {
  const days = differenceInCalendarDays(new Date(), time)
  if (days === 0) return t('today')
  return days === 1 ? t('yesterday') : undefined
}

/** The clock time of a message, in the user's 12 or 24 hours. */
export function getMessageTextTimestamp(timestamp: number): string {
  if (find('LocalStorage').is24HourFormat)
    return DateManager.formatDateToString(new Date(timestamp), 'HH:mm')
  return format(timestamp, { hour: 'numeric', minute: '2-digit', hourCycle: 'h12' })
}

/** Making the first format takes longer than drawing a page of messages. */
const formats = new Map<string, Intl.DateTimeFormat>()

/** What others wrote may be no time at all; then nothing is said. */
function format(time: Date | number, options: Intl.DateTimeFormatOptions): string {
  const moment = momentOf(Number(time))
  if (!moment) return ''
  const language = locale()
  const key = JSON.stringify([language, options])
  const known = formats.get(key) ?? new Intl.DateTimeFormat(language, options)
  formats.set(key, known)
  return known.format(moment)
}

function locale(): string | undefined {
  return isoLocaleMapping[find('LocalStorage').langId.trim() || 'en']
}
