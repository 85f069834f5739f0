import { useTimely } from '@/ui/tiles/useTimely'
import { getWhen } from '../../chatTimes'
import styles from './ChatDateReceipt.module.css'

/** The date above the first message of a day. */
export function ChatDateReceipt({ timestamp }: { timestamp: number }) {
  return <p className={styles.day}>{useTimely(() => getWhen(new Date(timestamp)))}</p>
}
