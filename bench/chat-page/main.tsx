import { createRoot } from 'react-dom/client'
import { BareList } from '../tools/BareList'

const message = (index: number) => <div style={{ padding: 16 }}>Message {index}</div>

createRoot(document.querySelector('#root')!).render(
  <BareList count={10_000} height={50} draw={message} />,
)
