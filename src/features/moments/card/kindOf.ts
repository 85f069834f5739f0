import type { QuiroMomentsModel } from '../records/QuiroMomentsModel'
import type { QuiroMomentsModelPostitem } from '../records/QuiroMomentsModelPostitem'

/** How a post is shown. */
export type PostKind = 'video' | 'picture' | 'collage' | 'pictures'

type Post = Pick<QuiroMomentsModel, 'postitem' | 'collageimage'>

const PICTURE = /\.(jpe?g|png)$/i
const FILM = /\.mp4$/i

/** Undefined for media that can't be shown. */
export function kindOf(post: Post): PostKind | undefined {
  if (isPostVideo(post)) return 'video'
  if (isSingleImagePost(post)) return 'picture'
  if (isCollageImagePost(post)) return 'collage'
  return isMultipleImagePost(post) ? 'pictures' : undefined
}

function isPostVideo({ postitem: [item, ...others] = [] }: Post): boolean {
  return others.length === 0 && item?.itemtype === 'VIDEO' && FILM.test(item.itemurl ?? '')
}

function isSingleImagePost({ postitem: [item, ...others] = [] }: Post): boolean {
  return others.length === 0 && isPicture(item)
}

function isCollageImagePost({ postitem = [], collageimage }: Post): boolean {
  return postitem.length > 1 && !!collageimage
}

/** Only the last item decides. */
function isMultipleImagePost({ postitem = [] }: Post): boolean {
  return postitem.length > 1 && isPicture(postitem.at(-1))
}

function isPicture(item?: QuiroMomentsModelPostitem): boolean {
  return item?.itemtype === 'IMAGE' && PICTURE.test(item.itemurl ?? '')
}
