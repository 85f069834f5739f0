import styles from './CircleIndicator.module.css'

const pages = [0, 1, 2, 3]

/** A dot for each of the four pages. That of the current page is highlighted. */
export function CircleIndicator({ currentPage }: { currentPage: number }) {
  return (
    <div className={styles.dots} aria-hidden="true">
      {pages.map((page) => (
        <span key={page} className={page === currentPage ? styles.current : styles.dot} />
      ))}
    </div>
  )
}
