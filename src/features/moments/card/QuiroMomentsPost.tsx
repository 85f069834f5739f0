import { memo } from 'react'
import { QuiroMomentsPostFooter } from '../comments/QuiroMomentsPostFooter'
import type { QuiroMomentsModel } from '../records/QuiroMomentsModel'
import { kindOf } from './kindOf'
import styles from './QuiroMomentsPost.module.css'
import { QuiroMomentsPostCollageImage } from './QuiroMomentsPostCollageImage'
import { QuiroMomentsPostHeader } from './QuiroMomentsPostHeader'
import { QuiroMomentsPostMultipleImages } from './QuiroMomentsPostMultipleImages'
import { QuiroMomentsPostSingleImage } from './QuiroMomentsPostSingleImage'
import { QuiroMomentsPostVideo } from './QuiroMomentsPostVideo'

/** The card of a post: author, pictures or video, caption and comments. */
export const QuiroMomentsPost = memo(function QuiroMomentsPost(props: { post: QuiroMomentsModel }) {
  return (
    <article className={styles.post}>
      <QuiroMomentsPostHeader {...props} />
      <Media {...props} />
      <QuiroMomentsPostFooter {...props} />
    </article>
  )
})

function Media({ post }: { post: QuiroMomentsModel }) {
  const { postitem = [], collageimage = '' } = post
  switch (kindOf(post)) {
    case 'video':
      return <QuiroMomentsPostVideo post={post} />
    case 'picture':
      return <QuiroMomentsPostSingleImage post={post} />
    case 'collage':
      return <QuiroMomentsPostCollageImage collageimage={collageimage} items={postitem} />
    case 'pictures':
      return <QuiroMomentsPostMultipleImages items={postitem} />
    case undefined:
      return <div className={styles.unknown} />
  }
}
