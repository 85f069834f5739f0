import type { ReactNode } from 'react'
import { IonContent } from '@/ui/ionic/IonContent'
import styles from './SignInForm.module.css'

interface Props {
  title?: string
  /** Explains the page in a sentence or two. */
  text?: ReactNode
  isCentered?: boolean
  children: ReactNode
}

/**
 * The content of sign-in and sign-up pages: a title, a short text, fields, and a button to continue.
 */
export function SignInForm({ title, text, isCentered, children }: Props) {
  return (
    <IonContent>
      <form
        className={`${styles.form} ${isCentered ? styles.centered : ''}`}
        onSubmit={(event) => event.preventDefault()}
      >
        {title && <h1 className={styles.title}>{title}</h1>}
        {text && <p className={styles.text}>{text}</p>}
        {children}
      </form>
    </IonContent>
  )
}
