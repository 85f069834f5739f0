import { observer } from 'mobx-react-lite'
import { useState, type CSSProperties } from 'react'
import { useOnce } from '../form/useOnce'
import { IonModal } from '../ionic/IonModal'
import { ErrorBoundary } from '../states/ErrorBoundary'
import { dialogStack, type OpenDialog } from './dialogStack'
import styles from './Dialogs.module.css'
import { fadeIn, fadeOut } from './fade'

/** Draws every open dialog and sheet, above all pages. */
export const Dialogs = observer(function Dialogs() {
  return dialogStack.dialogs.map((dialog) => <Dialog key={dialog.id} dialog={dialog} />)
})

const Dialog = observer(function Dialog({ dialog }: { dialog: OpenDialog }) {
  const { form, canDismiss, mayClose, isOpen, label, corner, draw, dismiss, onGone } = dialog
  // Ionic ignores a close that comes while the dialog still opens.
  const [hasCome, setHasCome] = useState(!isOpen)
  const ask = useOnce(dialog.leave)
  // Ionic would keep a second press of the back button waiting, and ask again after the answer.
  const askInstead = async () => {
    void ask()
    return false
  }
  return (
    <IonModal
      isOpen={isOpen || !hasCome}
      // Its content is drawn with it. Ionic would wait two frames for that.
      keepContentsMounted
      backdropDismiss={canDismiss === true}
      canDismiss={!isOpen || (mayClose ? askInstead : canDismiss !== false)}
      className={styles[form]}
      style={corner === undefined ? undefined : ({ '--corner': `${corner}px` } as CSSProperties)}
      aria-label={label}
      {...(form === 'sheet' ? canDismiss === true && DRAGGED_DOWN : FADING)}
      onIonModalDidPresent={() => setHasCome(true)}
      onIonModalWillDismiss={dismiss}
      onIonModalDidDismiss={(event) => putBack(event.target as HTMLElement, onGone)}
    >
      <div className={styles.content}>
        <ErrorBoundary part="dialog" onClose={dismiss}>
          <Content draw={draw} />
        </ErrorBoundary>
      </div>
    </IonModal>
  )
})

/** Runs `draw` below the error boundary, which wouldn't catch its errors otherwise. */
const Content = observer(({ draw }: Pick<OpenDialog, 'draw'>) => draw())

const DRAGGED_DOWN = { breakpoints: [0, 1], initialBreakpoint: 1, handle: false }
const FADING = { enterAnimation: fadeIn, leaveAnimation: fadeOut }

/** Ionic has moved the element, and React fails if it can't remove it from its old place. */
function putBack(element: HTMLElement, onGone: () => void): void {
  setTimeout(() => {
    document.querySelector('ion-app')?.append(element)
    onGone()
  })
}
