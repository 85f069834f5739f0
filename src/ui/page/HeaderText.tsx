import styles from './HeaderText.module.css'

/** The heading of a section of the settings. */
export function HeaderText({ children }: { children: string }) {
  return <h2 className={styles.header}>{children}</h2>
}
