import { chevronDown } from 'ionicons/icons'
import { t } from '@/core/texts/translations'
import type { QuiroMomentsModel } from '@/features/moments/records/QuiroMomentsModel'
import { CustomAvatar } from '@/ui/pictures/CustomAvatar'
import { CustomCachedNetworkImage } from '@/ui/pictures/CustomCachedNetworkImage'
import { Icon } from '@/ui/pictures/Icon'
import { Picture } from '@/ui/pictures/Picture'
import styles from './LatestPostCard.module.css'

const noPicture = <Picture name="pictures" size={100} />

interface Props {
  /** Undefined if there are posts, but the latest one can't be shown. */
  post?: Partial<QuiroMomentsModel>
  isExpanded: boolean
  onToggle: () => void
  onOpen: () => void
}

/** The latest picture of the family feed, on a card over the map. */
export function LatestPostCard({ post = {}, isExpanded, onToggle, onOpen }: Props) {
  const { collageimage, postitem, imagefile } = post
  const picture = collageimage || postitem?.[0]?.itemthumbnail || imagefile?.[0]
  return (
    <div className={`${styles.place} ${isExpanded ? styles.expanded : ''}`}>
      <article className={styles.card}>
        <button
          type="button"
          className={styles.post}
          aria-label={[t('latest_post'), post.name].filter(Boolean).join(': ')}
          onClick={onOpen}
        >
          {picture ? (
            <>
              <CustomCachedNetworkImage
                address={picture}
                errorWidget={noPicture}
                className={styles.picture}
              />
              <span className={styles.author}>
                <CustomAvatar size={40} avatar={post.avatar} />
              </span>
            </>
          ) : (
            noPicture
          )}
        </button>
        <button
          type="button"
          className={styles.toggle}
          aria-label={t('latest_post')}
          aria-expanded={isExpanded}
          onClick={onToggle}
        >
          <Icon icon={chevronDown} />
        </button>
      </article>
    </div>
  )
}
