import 'fake-indexeddb/auto'
import { expect, test, vi } from 'vitest'
import { Box } from '../boxes/Box'
import { keepKnown } from './knownDocuments'

test('a document is stored only when it has changed, though each reconnection reports it again', async () => {
  const put = vi.spyOn(Box.prototype, 'put')
  const tell = vi.fn<(name?: object) => void>()
  keepKnown('mia', tell, (hear) => {
    for (const name of ['Mia', 'Mia', 'Mia B.']) hear({ name, seen: new Date(0) })
    return () => {}
  })
  await vi.waitFor(() => expect(tell).toHaveBeenCalledTimes(3))
  expect(put).toHaveBeenCalledTimes(2)
})
