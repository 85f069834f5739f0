import { observer } from 'mobx-react-lite'
import { LongList } from '@/ui/lists/LongList'
import { QuiroMomentsPost } from '../card/QuiroMomentsPost'
import type { QuiroMomentsModel } from '../records/QuiroMomentsModel'
import type { PostList } from './PostList'

/** px of a card with one picture and one or two comments. */
const USUAL_HEIGHT = 540
const BEYOND = 714

const idOf = ({ id = 0 }: QuiroMomentsModel) => id

/** The posts of a list, each as a card. */
export const QuiroMomentsPostList = observer(function QuiroMomentsPostList(props: {
  controller: PostList
}) {
  return (
    <LongList of={props.controller.posts} keyOf={idOf} rowHeight={USUAL_HEIGHT} beyond={BEYOND}>
      {(post) => <QuiroMomentsPost post={post} />}
    </LongList>
  )
})
