import * as mediabunny from 'mediabunny'
import { expect, test } from 'vitest'
import { render } from 'vitest-browser-react'
import { PageContext } from '@/ui/page/PageContext'
import { makeFilm } from './testing/makeFilm'
import { VideoEditor } from './VideoEditor'

test('at most ten minutes of a video can be chosen, at first its beginning', async () => {
  const bytes = await makeFilm(mediabunny, { seconds: 900, frameRate: 1 })
  const argument = { film: new File([bytes], 'film.mp4') }
  const page = { name: '/videoEditorPage', argument, onGone() {} }
  const screen = await render(
    <PageContext value={page}>
      <VideoEditor />
    </PageContext>,
  )
  const edge = (name: string) => screen.getByRole('slider', { name })
  const edges = () => ['film_start', 'film_end'].map((name) => edge(name).element().ariaValueNow)
  await expect.element(edge('film_end')).toBeVisible()
  expect(edges()).toEqual(['0', '600'])
  edge('film_end')
    .element()
    .dispatchEvent(new KeyboardEvent('keydown', { key: 'ArrowRight', bubbles: true }))
  expect(edges()).toEqual(['0', '600'])
})
