import { createRoot, type Root } from 'react-dom/client'
import { userFeedBox } from '../../src/features/moments/momentsBoxes'
import { QuiroMomentsModel } from '../../src/features/moments/records/QuiroMomentsModel'
import { HiveHelper } from '../../src/platform/boxes/HiveHelper'
import { BareList } from '../tools/BareList'

declare global {
  interface Window {
    showPosts(pictures: string[]): void
    keepPosts(posts: unknown[]): Promise<void>
    readAndDraw(): Promise<number>
  }
}

const card = (picture?: string, words = '') => (
  <article>
    <p>Somebody</p>
    <img src={picture} alt="" />
    <p>{words}</p>
  </article>
)

let root: Root | undefined
const drawAnew = () => {
  root?.unmount()
  return (root = createRoot(document.querySelector('#root')!))
}

window.showPosts = (pictures) =>
  drawAnew().render(
    <BareList count={pictures.length} height={510} draw={(index) => card(pictures[index])} />,
  )

window.keepPosts = async (posts) => {
  const box = await new HiveHelper().getBox(userFeedBox)
  await box.replaceAll(posts.map((post) => QuiroMomentsModel.fromJson(post)))
}

/** The least that it takes to see the first of the stored posts. */
window.readAndDraw = async () => {
  drawAnew()
  const start = performance.now()
  const [post] = (await new HiveHelper().getBox(userFeedBox)).values
  root!.render(card(post!.postitem![0]!.itemurl, post!.content))
  while (!document.querySelector('img')?.complete) await new Promise(requestAnimationFrame)
  await new Promise((resolve) => setTimeout(resolve))
  return performance.now() - start
}
