import { findIfPresent } from '@/core/registry'
import { DateManager } from '@/core/dates/DateManager'
import { useTimely } from './useTimely'

/** How long ago something was, which goes on while it is read. Nothing where that isn't known. */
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
