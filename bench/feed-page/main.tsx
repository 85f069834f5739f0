import { createRoot, type Root } from 'react-dom/client'
import { userFeedBox } from '../../src/features/moments/momentsBoxes'
import { QuiroMomentsModel } from '../../src/features/moments/records/QuiroMomentsModel'
import { HiveHelper } from '../../src/platform/boxes/HiveHelper'
import { BareList } from '../tools/BareList'

declare global {
  interface Window {
    showPosts(posts: Shown[]): void
    keepPosts(posts: unknown[]): Promise<void>
    readAndDraw(): Promise<number>
  }
}

interface Shown {
  avatar: string
  picture: string
}

const card = ({ avatar, picture }: Shown) => (
  <article>
    <p>
      <img src={avatar} alt="" /> Somebody
    </p>
    <img src={picture} alt="" />
    <p>Something</p>
  </article>
)

let root: Root | undefined
const drawAnew = () => {
  root?.unmount()
  return (root = createRoot(document.querySelector('#root')!))
}

window.showPosts = (posts) =>
  drawAnew().render(
    <BareList count={posts.length} height={530} draw={(index) => card(posts[index]!)} />,
  )

window.keepPosts = async (posts) => {
  const box = await new HiveHelper().getBox(userFeedBox)
  await box.replaceAll(posts.map((post) => QuiroMomentsModel.fromJson(post)))
}

/** The shortest possible way to show the first of the stored posts. */
window.readAndDraw = async () => {
  const root = drawAnew()
  const start = performance.now()
  const [post] = (await new HiveHelper().getBox(userFeedBox)).values
  const [item] = post!.postitem!
  root.render(card({ avatar: post!.avatar!, picture: item!.itemthumbnail || item!.itemurl! }))
  while (!document.querySelector<HTMLImageElement>('article > img')?.complete)
    await new Promise(requestAnimationFrame)
  await new Promise((resolve) => setTimeout(resolve))
  return performance.now() - start
}
