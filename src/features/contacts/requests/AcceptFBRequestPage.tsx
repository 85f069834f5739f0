import { observer } from 'mobx-react-lite'
import { inOwnOrder } from '@/core/texts/inOwnOrder'
import { t } from '@/core/texts/translations'
import { useController } from '@/ui/controllers/useController'
import { CustomButton } from '@/ui/form/CustomButton'
import { IonContent } from '@/ui/ionic/IonContent'
import { CustomAppBar } from '@/ui/page/CustomAppBar'
import { useArgument } from '@/ui/page/PageContext'
import { AcceptFBRequestController } from './AcceptFBRequestController'
import { BubbleSection } from './BubbleSection'
import { RequestFooter } from './RequestFooter'
import styles from './requestPage.module.css'
import { RoleSection } from './RoleSelector'
import { WhoAsks } from './WhoAsks'

/** A request to join two families, to accept or decline. */
export const AcceptFBRequestPage = observer(function AcceptFBRequestPage() {
  const request = useArgument('/acceptFBRequestPage')
  const controller = useController(() => new AcceptFBRequestController(request))
  const { requestoravatar, requestorname, requestorphone } = request
  const { choice } = controller
  return (
    <>
      <CustomAppBar title={t('family_bubble_request')} />
      <IonContent>
        <div className={styles.page}>
          <WhoAsks avatar={requestoravatar} name={requestorname} phone={requestorphone} />
          <p className={styles.words}>
            {`${inOwnOrder(requestorname)} ${t('family_would_like_to_add_your_family')}`}
          </p>
          <RoleSection choice={choice} />
          {choice.isPossible && (
            <BubbleSection
              choice={choice}
              message={t('include_your_family_members_below_in_the_bubble')}
            />
          )}
        </div>
      </IonContent>
      <RequestFooter
        choice={choice}
        label={t(choice.createFamilyBubble ? 'join_family_bubble' : 'friend_request_only')}
        onPress={() => controller.acceptRequest()}
      >
        <CustomButton look="flatDestructive" isWide onClick={() => controller.rejectRequest()}>
          {t('reject_request')}
        </CustomButton>
      </RequestFooter>
    </>
  )
})
