import { expect, test } from 'vitest'
import { render } from 'vitest-browser-react'
import { CustomButton } from './CustomButton'

test('a second tap is ignored while the action still runs', async () => {
  const ends: (() => void)[] = []
  const send = () => new Promise<void>((resolve) => ends.push(resolve))
  const screen = await render(<CustomButton onClick={send}>Log in</CustomButton>)
  const button = screen.getByRole('button')
  await button.dblClick()
  expect(ends).toHaveLength(1)
  ends[0]!()
  await button.click()
  expect(ends).toHaveLength(2)
})
