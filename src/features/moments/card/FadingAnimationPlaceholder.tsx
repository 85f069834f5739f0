import styles from './FadingAnimationPlaceholder.module.css'

/** Shown while a picture loads. */
export const FadingAnimationPlaceholder = () => <div className={styles.placeholder} />
