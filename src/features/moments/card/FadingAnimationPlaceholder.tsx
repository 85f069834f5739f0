import styles from './FadingAnimationPlaceholder.module.css'

/** Stands where a picture is on its way. */
export const FadingAnimationPlaceholder = () => <div className={styles.placeholder} />
