import { observer } from 'mobx-react-lite'
import type { ReactNode } from 'react'
import { t } from '@/core/texts/translations'
import { CustomButton } from '@/ui/form/CustomButton'
import { IonFooter } from '@/ui/ionic/IonFooter'
import type { BubbleChoice } from './BubbleChoice'
import styles from './requestPage.module.css'

interface Props {
  /** With it the button asks whether the user is sure, before families come together. */
  choice?: BubbleChoice
  label: string
  onPress: () => unknown
  /** What else can be answered. */
  children?: ReactNode
}

/** What sends a request, or an answer to one, at the foot of its page. */
export const RequestFooter = observer(function RequestFooter(props: Props) {
  const { choice, label, onPress, children } = props
  const isAsking = choice?.createFamilyBubble && choice.confirmFamilyBubble
  return (
    <IonFooter className="ion-no-border">
      <div className={styles.footer}>
        {isAsking && <p role="status">{t('are_you_sure')}</p>}
        <CustomButton isWide look={isAsking ? 'asking' : 'raised'} onClick={onPress}>
          {label}
        </CustomButton>
        {children}
      </div>
    </IonFooter>
  )
})
