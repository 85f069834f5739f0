import { IonContent } from '@ionic/react'
import type { ReactNode } from 'react'
import styles from './SignInForm.module.css'

interface Props {
  title?: string
  /** What the page is for, in a sentence or two. */
  text?: ReactNode
  isCentered?: boolean
  children: ReactNode
}

/** The body of the pages on the way in: a title, a few words, fields, and the button that goes on. */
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
