import { observer } from 'mobx-react-lite'
import { find, findIfPresent } from '@/core/registry'
import { t } from '@/core/texts/translations'
import { useController } from '@/ui/controllers/useController'
import { IonContent } from '@/ui/ionic/IonContent'
import { CustomAppBar } from '@/ui/page/CustomAppBar'
import { useArgument, usePage } from '@/ui/page/PageContext'
import { OfflineBanner } from '@/ui/states/OfflineBanner'
import { ViewByState } from '@/ui/states/ViewByState'
import { QuiroMomentsPost } from '../card/QuiroMomentsPost'
import { QuiroMomentsViewBusy } from '../feed/QuiroMomentsViewBusy'
import { SinglePostController } from './SinglePostController'

declare module '@/core/routes' {
  interface RouteArguments {
    /** The id of the post. */
    '/quiroMomentsSinglePage': string
  }
}

/** The page of one post, opened from a notification or a chat. */
export const QuiroMomentsSinglePostView = observer(function QuiroMomentsSinglePostView() {
  const id = useArgument('/quiroMomentsSinglePage')
  const page = usePage()
  const controller = useController(() => new SinglePostController(page, id))
  const { post } = controller
  const leave = () => {
    void findIfPresent('LatestPost')?.getLatestPost()
    return find('Navigator').back()
  }
  return (
    <>
      <CustomAppBar title={t('quiro_feed')} onBack={leave} />
      <IonContent>
        <OfflineBanner above={controller} />
        <ViewByState controller={controller} viewBusy={<QuiroMomentsViewBusy />}>
          {post && <QuiroMomentsPost post={post} />}
        </ViewByState>
      </IonContent>
    </>
  )
})
