import { observer } from 'mobx-react-lite'
import type { ReactNode } from 'react'
import { t } from '@/core/texts/translations'
import { CustomButton } from '@/ui/form/CustomButton'
import { IonFooter } from '@/ui/ionic/IonFooter'
import type { BubbleChoice } from './BubbleChoice'
import styles from './requestPage.module.css'

interface Props {
  /** If given, the button asks for confirmation before it joins two families. */
  choice?: BubbleChoice
  label: string
  onPress: () => unknown
  /** More buttons, shown below the first. */
  children?: ReactNode
}

/** The footer of a page that sends or answers a request. */
export const RequestFooter = observer(function RequestFooter(props: Props) {
  const { choice, label, onPress, children } = props
  const isAsking = choice?.createFamilyBubble && choice.confirmFamilyBubble
  return (
    <IonFooter className="ion-no-border">
      <div className={styles.footer}>
        {isAsking && <p role="status">{t('are_you_sure')}</p>}
        <CustomButton isWide look={isAsking ? 'confirm' : 'raised'} onClick={onPress}>
          {label}
        </CustomButton>
        {children}
      </div>
    </IonFooter>
  )
})
