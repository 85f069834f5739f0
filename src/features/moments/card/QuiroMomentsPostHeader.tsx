import { observer } from 'mobx-react-lite'
import { find } from '@/core/registry'
import { t } from '@/core/texts/translations'
import { Button } from '@/ui/form/Button'
import { CustomAvatar } from '@/ui/pictures/CustomAvatar'
import { TimeAgo } from '@/ui/tiles/TimeAgo'
import { ViewRolesWidget } from '@/ui/tiles/ViewRolesWidget'
import { namesOf } from '../audience/Audience'
import { showPrivacyControls } from '../audience/showPrivacyControls'
import type { QuiroMomentsModel } from '../records/QuiroMomentsModel'
import styles from './QuiroMomentsPostHeader.module.css'
import { showPostUserCard } from './showPostUserCard'

/** The author, the age and the audience of a post. */
export function QuiroMomentsPostHeader({ post }: { post: QuiroMomentsModel }) {
  const { avatar, name = '', username = '', createddate = '', creatortoken, creatortype } = post
  const picture = <CustomAvatar size={40} avatar={avatar} />
  return (
    <header className={styles.header}>
      {creatortoken === find('Session').accessToken ? (
        picture
      ) : (
        <Button
          className={styles.author}
          aria-label={name}
          onClick={() => showPostUserCard(post, creatortype, creatortoken)}
        >
          {picture}
        </Button>
      )}
      <div className={styles.names}>
        <strong>
          <bdi className="cut">{name}</bdi>
        </strong>
        <small>
          <bdi className="cut">@{username}</bdi>
        </small>
        <small>
          <TimeAgo moment={createddate} />
        </small>
      </div>
      <Viewers post={post} />
    </header>
  )
}

/** The audience, shown only to users who may change it. */
const Viewers = observer(function Viewers({ post }: { post: QuiroMomentsModel }) {
  const { mypost, mykidspost, myadminkidpost, viewrole } = post
  if (!viewrole || !(mypost || mykidspost || myadminkidpost)) return null
  const roles = viewrole.split(',')
  const labels = namesOf(find('Posts').roleList.slice(0, roles.length))
  return (
    <ViewRolesWidget
      roles={roles}
      label={labels.join(', ') || t('who_can_see_your_post')}
      onTap={() => showPrivacyControls(post)}
    />
  )
})
