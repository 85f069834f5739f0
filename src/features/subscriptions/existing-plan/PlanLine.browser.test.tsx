import { expect, test } from 'vitest'
import { render } from 'vitest-browser-react'
import { PlanLine } from './PlanLine'

test('a long value leaves the word before it whole', async () => {
  const screen = await render(
    <div style={{ width: 220, overflowWrap: 'anywhere' }}>
      <PlanLine name="Name" value="Alexandra Hohenfeld-Schwarzenberg" />
      <PlanLine name="Name" value="Mei" />
    </div>,
  )
  const [beside, alone] = screen.getByText('Name').elements()
  expect(beside!.getBoundingClientRect().width).toBe(alone!.getBoundingClientRect().width)
})
