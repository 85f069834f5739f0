import { useEffect, useState } from 'react'
import { DateManager } from '@/core/dates/DateManager'

const EVERY = 5000

/** How long ago something was, which goes on while it is read. */
export function TimeAgo({ moment }: { moment: string }) {
  const [, redraw] = useState(0)
  useEffect(() => {
    const timer = setInterval(() => redraw((count) => count + 1), EVERY)
    return () => clearInterval(timer)
  }, [])
  return <time dateTime={moment}>{DateManager.timeAgoIfKnown(moment)}</time>
}
