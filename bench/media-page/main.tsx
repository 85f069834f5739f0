import { createRoot } from 'react-dom/client'
import { BareList } from '../tools/BareList'

/** The proportions of what bench/media.ts shares, in its order. */
const ratios = [0.6, 1, 1, 1, 0.75, 0.6, 1, 1, 1, 16 / 9]
const box = (index: number) => (
  <div className="box" style={{ aspectRatio: ratios[index % ratios.length] }} />
)

createRoot(document.querySelector('#root')!).render(
  <BareList count={250} height={240} draw={box} />,
)
