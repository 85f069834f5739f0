import type { QuiroMomentsModel } from '../records/QuiroMomentsModel'
import { readComment } from '../readComment'
import styles from './QuiroMomentsPostFooter.module.css'

/** What the author says about a post. */
export function QuiroMomentsPostFooter({ post: { content = '' } }: { post: QuiroMomentsModel }) {
  const isWritten = readComment(content).kind !== 'voice'
  return (
    <footer className={styles.footer}>{isWritten && content && <p dir="auto">{content}</p>}</footer>
  )
}
