import { find } from '@/core/registry'
import { t } from '@/core/texts/translations'
import { useController } from '@/ui/controllers/useController'
import { NextPage } from '@/ui/lists/PagedList'
import { PullToRefresh } from '@/ui/lists/PullToRefresh'
import { ViewByState } from '@/ui/states/ViewByState'
import { ViewStateInfoWidget } from '@/ui/states/ViewStateInfoWidget'
import { QuiroMomentsEmptyPosts } from '../feed/QuiroMomentsEmptyPosts'
import { QuiroMomentsViewBusy } from '../feed/QuiroMomentsViewBusy'
import { PersonPosts } from './PersonPosts'
import styles from './PersonPostList.module.css'
import { QuiroMomentsPostList } from './QuiroMomentsPostList'

interface Props {
  token: string
  /** Shown if there are none. */
  emptyText?: string
}

/** The posts on a person's page. Must be a direct child of its `IonContent`. */
export function PersonPostList({ token, emptyText = t('no_posts_yet') }: Props) {
  const controller = useController(() => new PersonPosts(token))
  return (
    <>
      <PullToRefresh onRefresh={() => controller.refreshList()} />
      <section className={styles.posts}>
        <h2>{t('posts')}</h2>
        <ViewByState
          controller={controller}
          viewBusy={<QuiroMomentsViewBusy />}
          viewEmpty={
            token === find('Session').accessToken ? (
              <QuiroMomentsEmptyPosts />
            ) : (
              <ViewStateInfoWidget message={emptyText} />
            )
          }
        >
          <QuiroMomentsPostList controller={controller} />
        </ViewByState>
      </section>
      <NextPage controller={controller} />
    </>
  )
}
