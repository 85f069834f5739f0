import '@ionic/core/css/core.css'
import '../theme.css'
import { useEffect } from 'react'
import { beforeEach, expect, test } from 'vitest'
import { page, userEvent } from 'vitest/browser'
import { render } from 'vitest-browser-react'
import { wait } from '@/core/wait'
import { TextInput } from '../form/TextInput'
import { IonApp } from '../ionic/IonApp'
import { setupIonic } from '../ionic/setupIonic'
import { Dialogs } from './Dialogs'
import { DialogUtils } from './DialogUtils'
import { dialogStack } from './dialogStack'
import { showDualButtonDialog } from './DualButtonDialog'
import { showMessageDialog } from './MessageDialog'
import { showPositiveNegativeDialog } from './PositiveNegativeDialog'
import { Show } from './Show'
import { ToastUtils } from './ToastUtils'
import { writeText } from './writeText'

setupIonic({ mode: 'ios', animated: false, hardwareBackButton: true })

beforeEach(async () => {
  await render(
    <IonApp>
      <Dialogs />
    </IonApp>,
  )
})

const button = (name: string) => page.getByRole('button', { name, exact: true })
const pressBack = () => document.dispatchEvent(new Event('backbutton'))
const loadings = () => document.querySelectorAll('ion-loading').length

test('a question resolves to the answer, or to undefined if the user goes back', async () => {
  const ask = () => showDualButtonDialog({ message: 'Sure?', confirm: 'Yes', cancel: 'No' })
  const confirmed = ask()
  await button('Yes').click()
  expect(await confirmed).toBe(true)

  const cancelled = ask()
  await button('No').click()
  expect(await cancelled).toBe(false)

  const left = ask()
  await expect.element(button('No')).toBeVisible()
  await wait(50)
  pressBack()
  expect(await left).toBeUndefined()
})

test('a dialog that needs an answer stays open when the user goes back', async () => {
  const answer = showPositiveNegativeDialog({
    message: 'Was it you?',
    positive: 'Yes',
    negative: 'No',
  })
  await expect.element(button('Yes')).toBeVisible()
  await wait(50)
  pressBack()
  await wait(100)
  await button('Yes').click()
  expect(await answer).toBe(true)

  let hasEnded = false
  const message = showMessageDialog('Session ended', { canDismiss: false }).then(
    () => (hasEnded = true),
  )
  await expect.element(page.getByText('Session ended')).toBeVisible()
  await wait(50)
  pressBack()
  await wait(100)
  expect(hasEnded).toBe(false)
  await button('ok').click()
  await message
})

test('a typed text is lost only if the user agrees', async () => {
  const write = () => writeText({ title: 'Reply', input: new TextInput() })
  const field = page.getByRole('textbox', { name: 'Reply' })
  const unchanged = write()
  await expect.element(field).toBeVisible()
  await wait(50)
  pressBack()
  expect(await unchanged).toBeUndefined()
  // Until it has gone, its field could be taken for the next one.
  await expect.element(field).not.toBeInTheDocument()

  const written = write()
  await field.fill('On my way')
  const leave = [pressBack, () => button('cancel').first().click()]
  for (const close of leave) {
    await close()
    await expect.element(button('discard_option')).toBeVisible()
    await wait(50)
    await button('cancel').last().click()
    await expect.element(button('discard_option')).not.toBeInTheDocument()
  }
  await expect.element(field).toHaveValue('On my way')
  await button('cancel').click()
  await button('discard_option').click()
  expect(await written).toBeUndefined()
})

test('a dialog that is closed while it still opens disappears', async () => {
  function Hasty({ close }: { close: () => void }) {
    useEffect(() => close(), [close])
    return 'Done already'
  }
  void dialogStack.open((close) => <Hasty close={close} />, { canDismiss: false })
  await expect.element(page.getByText('Done already')).toBeInTheDocument()
  await expect.poll(() => dialogStack.dialogs.length).toBe(0)
})

test.each([
  ['the current option', { id: 15 }, 15],
  ['the first without a current one', undefined, 5],
  ['the first when the current one is unknown', { id: 7 }, 5],
])('a wheel that wasn’t turned returns %s', async (_, current, expected) => {
  const options = [5, 10, 15].map((id) => ({ id, label: `${id} min` }))
  const chosen = DialogUtils.showPicker('Every', options, current)
  await button('done').click()
  expect((await chosen)?.id).toBe(expected)
})

test('a wheel returns the option in its middle, or undefined if the user cancels', async () => {
  const options = [5, 10, 15].map((id) => ({ id, label: `${id} min` }))
  const chosen = DialogUtils.showPicker('Every', options)
  await page.getByText('15 min').click()
  await wait(600)
  await button('done').click()
  expect((await chosen)?.id).toBe(15)

  const left = DialogUtils.showPicker('Every', options)
  await button('cancel').click()
  expect(await left).toBeUndefined()
})

test('a wheel shows whole letters when the phone enlarges all text', async () => {
  void DialogUtils.showPicker('Every', [{ id: 5, label: '5 min' }])
  const option = page.getByText('5 min')
  await expect.element(option).toBeVisible()
  const row = option.element().shadowRoot!.querySelector<HTMLElement>('[role=button]')!
  // The phone doubles these, but not the height of the row.
  Object.assign(row.style, { fontSize: '44px', lineHeight: '68px' })
  const text = document.createRange()
  text.selectNodeContents(option.element())
  const middleOf = ({ top, bottom }: DOMRect) => (top + bottom) / 2
  const offset = middleOf(text.getBoundingClientRect()) - middleOf(row.getBoundingClientRect())
  expect(Math.abs(offset)).toBeLessThan(3)
  await button('cancel').click()
})

test('a date of birth can’t be before 1919', async () => {
  const chosen = DialogUtils.showDatePickerDialog('Born', { dob: true, initialDate: '1900-02-03' })
  await button('done').click()
  expect(await chosen).toBe('1919-01-01')
})

test('the loading indicator stays until the last work has ended, even if another one has failed', async () => {
  let end!: () => void
  const work = Show.during(() => new Promise<void>((resolve) => (end = resolve)))
  const failing = Show.during(() => Promise.reject(new Error('Too late')))
  await expect(failing).rejects.toThrow('Too late')
  await expect.poll(loadings).toBe(1)
  await wait(50)
  pressBack()
  await userEvent.keyboard('{Escape}')
  await wait(100)
  expect(loadings()).toBe(1)

  const message = showMessageDialog('Still here')
  await expect.element(page.getByText('Still here')).toBeInTheDocument()
  end()
  await work
  await expect.poll(loadings).toBe(0)
  await expect.element(page.getByText('Still here')).toBeVisible()
  await button('ok').click()
  await message
})

test('a toast waits until the previous one is gone', async () => {
  const toasts = () =>
    [...document.querySelectorAll('ion-toast')].map((toast) => toast.message as string)
  ToastUtils.showToastWarning('First')
  ToastUtils.showToastSuccess('Second')
  await expect.poll(toasts).toEqual(['First'])
  await wait(500)
  expect(toasts()).toEqual(['First'])
  ToastUtils.cancel()
  await expect.poll(toasts).toEqual(['Second'])
  ToastUtils.cancel()
  await expect.poll(toasts).toEqual([])
})
