import { createRoot } from 'react-dom/client'
import { BareList } from '../tools/BareList'

/** The proportions of the pictures and videos in `bench/media.ts`, in the same order. */
const ratios = [0.6, 1, 1, 1, 0.75, 0.6, 1, 1, 1, 16 / 9]
const box = (index: number) => (
  <div className="box" style={{ aspectRatio: ratios[index % ratios.length] }} />
)

createRoot(document.querySelector('#root')!).render(
  <BareList count={250} height={240} draw={box} />,
)
