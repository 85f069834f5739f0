import { expect, test } from 'vitest'
import { render } from 'vitest-browser-react'
import { Picture } from './Picture'

test('a screen reader reads a picture only if it has a label', async () => {
  const screen = await render(
    <div style={{ color: 'rgb(111, 53, 165)' }}>
      <Picture name="call-voice" label="Call" size={36} />
      <Picture name="call-video" />
      <Picture name="assets/images/avatar.png" label="Mia" size={48} />
      <Picture name="logo" />
    </div>,
  )
  await expect.element(screen.getByRole('img', { name: 'Mia' })).toBeVisible()
  // Screen readers skip the svg inside an icon.
  const heard = screen
    .getByRole('img')
    .elements()
    .filter((element) => element.tagName !== 'svg')
  expect(heard).toHaveLength(2)

  const drawn = screen.getByRole('img', { name: 'Call' }).element().querySelector('svg')!
  expect(getComputedStyle(drawn).fill).toBe('rgb(111, 53, 165)')
  expect(drawn.getBoundingClientRect().width).toBe(36)
})

test('an icon ignores how its page styles the text beside it', async () => {
  const screen = await render(
    <div className="row">
      <style>{'.row span { padding: 9px; color: rgb(1, 2, 3) }'}</style>
      <Picture name="call-voice" label="Call" size={36} />
      <span>Call</span>
    </div>,
  )
  const icon = screen.getByRole('img', { name: 'Call' }).element()
  expect(icon.getBoundingClientRect().width).toBe(36)
})

test('a tap on a line of an icon hits the whole icon, below which a menu opens', async () => {
  const screen = await render(<Picture name="plus" label="Add" size={36} />)
  const icon = screen.getByRole('img', { name: 'Add' }).element()
  const { left, top } = icon.getBoundingClientRect()
  expect(document.elementFromPoint(left + 18, top + 18)).toBe(icon)
})
