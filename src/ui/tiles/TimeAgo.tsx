import { findIfPresent } from '@/core/registry'
import { DateManager } from '@/core/dates/DateManager'
import { useTimely } from './useTimely'

/** How long ago something was, kept up to date on screen. Empty if the time is unknown. */
export function TimeAgo({ moment, className }: { moment: string; className?: string }) {
  const text = useTimely(() =>
    DateManager.timeAgoIfKnown(moment, findIfPresent('NetworkTime')?.now()),
  )
  if (!text) return null
  return (
    <time className={className} dateTime={moment}>
      {text}
    </time>
  )
}
