import { expect, test, vi } from 'vitest'
import { render } from 'vitest-browser-react'
import { SwitchRow } from './SwitchRow'

test('one tap turns the switch once, also on its title', async () => {
  const onToggle = vi.fn<(next: boolean) => void>()
  const screen = await render(<SwitchRow title="24-hour clock" value={false} onToggle={onToggle} />)
  await screen.getByText('24-hour clock').click()
  expect(onToggle).toHaveBeenCalledExactlyOnceWith(true)
  await screen.getByRole('switch', { name: '24-hour clock' }).click()
  expect(onToggle).toHaveBeenCalledTimes(2)
})
