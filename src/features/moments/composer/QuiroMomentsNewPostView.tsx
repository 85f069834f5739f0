import { observer } from 'mobx-react-lite'
import { t } from '@/core/texts/translations'
import { useController } from '@/ui/controllers/useController'
import { CustomButton } from '@/ui/form/CustomButton'
import { CustomTextField } from '@/ui/form/CustomTextField'
import { IonContent } from '@/ui/ionic/IonContent'
import { CustomAppBar } from '@/ui/page/CustomAppBar'
import { useArgument, usePage } from '@/ui/page/PageContext'
import { useLeave } from '@/ui/page/useLeave'
import type { Audience } from '../audience/Audience'
import { RolesIconSlider } from '../audience/RolesIconSlider'
import type { EditPostArguments, NewPostArguments, QuiroPostArguments } from './NewPost'
import { QuiroMomentsImagePreview } from './QuiroMomentsImagePreview'
import { QuiroMomentsLayoutPicker } from './QuiroMomentsLayoutPicker'
import styles from './QuiroMomentsNewPostView.module.css'
import { QuiroMomentsPostController } from './QuiroMomentsPostController'
import { QuiroMomentsVideoPreview } from './QuiroMomentsVideoPreview'

declare module '@/core/routes' {
  interface RouteArguments {
    '/addPostPage': NewPostArguments | EditPostArguments
  }
  interface RouteResults {
    '/addPostPage': QuiroPostArguments
  }
}

/** The composer page. Its result is the caption, the audience and the collage. */
export const QuiroMomentsNewPostView = observer(function QuiroMomentsNewPostView() {
  const options = useArgument('/addPostPage')
  const page = usePage()
  const controller = useController(() => new QuiroMomentsPostController(page, options))
  const { editedPost, film, newPostController } = controller
  const leave = useLeave(controller)
  return (
    <>
      <CustomAppBar
        title={t(editedPost ? 'edit_post' : 'new_post')}
        onBack={leave}
        actions={
          <CustomButton look="flat" isSmall onClick={() => controller.onPublishTap()}>
            {t('publish_post')}
          </CustomButton>
        }
      />
      <IonContent className={styles.page}>
        <div>
          {film ? (
            <QuiroMomentsVideoPreview controller={controller} film={film} />
          ) : (
            <QuiroMomentsImagePreview controller={controller} />
          )}
          {controller.hasCaption && (
            <div className={styles.caption}>
              <CustomTextField
                controller={newPostController}
                hintText={t('write_something')}
                look="filled"
                lines={3}
                autoCapitalize="sentences"
                autoFocus={editedPost !== undefined}
              />
            </div>
          )}
          <AudienceSection audience={controller.audience} />
          {controller.showLayoutPicker && (
            <section className={styles.section}>
              <h2>{t('layout_pick')}</h2>
              <QuiroMomentsLayoutPicker controller={controller} />
            </section>
          )}
        </div>
      </IonContent>
    </>
  )
})

const AudienceSection = observer(function AudienceSection({ audience }: { audience: Audience }) {
  const { labels, roleIndex, peopleText } = audience
  return (
    <section className={styles.section}>
      <h2>{t('who_can_see_your_post')}</h2>
      <div className={styles.audience}>
        <RolesIconSlider audience={audience} />
        <span className={styles.people}>{peopleText}</span>
      </div>
      <p>{labels.slice(0, roleIndex + 1).join(', ')}</p>
    </section>
  )
})
