import { observer } from 'mobx-react-lite'
import { find } from '@/core/registry'
import { t } from '@/core/texts/translations'
import { bindPhone, bindWatch } from '@/features/people/records/childDevices'
import { openWatchGuideDialogue } from './WatchGuideDialogue'
import { Button } from '@/ui/form/Button'
import { IonContent } from '@/ui/ionic/IonContent'
import { CustomAppBar } from '@/ui/page/CustomAppBar'
import { useArgument } from '@/ui/page/PageContext'
import { CustomAvatar } from '@/ui/pictures/CustomAvatar'
import { Drawing } from '@/ui/pictures/Drawing'
import { GuideTile } from '@/ui/tiles/GuideTile'
import styles from './ChildSuccess.module.css'

/** What succeeded: the child's account was created, or its watch will get the new system. */
export type ChildSuccessType = 'showchildRegSuccess' | 'showImeiMigrateSuccess'

export interface ChildSuccessArgs {
  type: ChildSuccessType
  child: { token?: string; username?: string; avatar?: string }
}

declare module '@/core/routes' {
  interface RouteArguments {
    '/childSucess': ChildSuccessArgs
  }
}

/** Confirms the success and offers the next steps. */
export const ChildSuccess = observer(function ChildSuccess() {
  const { type, child } = useArgument('/childSucess')
  const { token = '', username } = child
  const known = find('ChildListController').childItem(token)
  const navigator = find('Navigator')
  return (
    <>
      <CustomAppBar />
      <IonContent>
        <div className={styles.page}>
          {type === 'showchildRegSuccess' ? (
            <>
              <div className={styles.child}>
                <CustomAvatar size={80} avatar={child.avatar} />
              </div>
              <bdi className={styles.name}>@{username}</bdi>
              <p className={styles.quiet}>{t('congrats_child_account_is_successfully_created')}</p>
            </>
          ) : (
            <>
              <Drawing name="onboarding-1" size={256} />
              <h2>{t('thanks_for_being')}</h2>
              <p>{t('success_dialogue')}</p>
              <Button className={styles.link} onClick={openWatchGuideDialogue}>
                {t('how_to_upgrade')}
              </Button>
            </>
          )}
          <section className={styles.next}>
            <h3>{t('what_s_next')}</h3>
            <GuideTile
              title={t('link_your_child_zorvan_nubo')}
              isDone={bindWatch(known)}
              onTap={() =>
                navigator.open('/upgradeToNuboOSUploadPage', { token, username, isWatch: true })
              }
            />
            <GuideTile
              title={t('link_your_child_mobile_phone')}
              isDone={bindPhone(known)}
              onTap={() => navigator.open('/linkDevicePage', { token, username, isWatch: false })}
            />
            <GuideTile
              title={t('go_to_homepage')}
              onTap={() => navigator.backFrom('/childSucess')}
            />
          </section>
        </div>
      </IonContent>
    </>
  )
})
