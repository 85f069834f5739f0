import '@ionic/core/css/core.css'
import '../theme.css'
import { beforeEach, expect, test, vi } from 'vitest'
import { page } from 'vitest/browser'
import { render } from 'vitest-browser-react'
import { reportErrorsTo } from '@/core/reportError'
import { Dialogs } from '../dialogs/Dialogs'
import { dialogStack } from '../dialogs/dialogStack'
import { IonApp } from '../ionic/IonApp'
import { Rows } from '../lists/Rows'

const reported = vi.fn<(module: string, error: unknown) => void>()
reportErrorsTo(reported)
// React also logs the errors that it catches.
beforeEach(() => void vi.spyOn(console, 'error').mockReturnValue())

const tryAgain = () => page.getByRole('button', { name: 'touch_screen_to_try_again' })

test('a row that can’t be drawn doesn’t affect the others, is reported, and can be tried again', async () => {
  const times = new Map([
    ['Mia', 0],
    ['Noah', 1e300],
    ['Leo', 0],
  ])
  const screen = await render(
    <Rows of={[...times.keys()]} keyOf={(name) => name}>
      {(name) => <p>{`${name} ${new Date(times.get(name)!).toISOString()}`}</p>}
    </Rows>,
  )
  await expect.element(screen.getByText('Mia 1970')).toBeVisible()
  await expect.element(screen.getByText('Leo 1970')).toBeVisible()
  expect(reported).toHaveBeenCalledWith('ErrorBoundary.row', expect.any(RangeError))

  await tryAgain().click()
  await expect.element(tryAgain()).toBeVisible()
  times.set('Noah', 0)
  await tryAgain().click()
  await expect.element(screen.getByText('Noah 1970')).toBeVisible()
})

test('a dialog that can’t be drawn can be closed, even if it needs an answer', async () => {
  await render(
    <IonApp>
      <Dialogs />
    </IonApp>,
  )
  const answer = dialogStack.open(
    () => {
      throw new Error('Nothing to draw')
    },
    { canDismiss: false },
  )
  await page.getByRole('button', { name: 'close' }).click()
  expect(await answer).toBeUndefined()
  await expect.poll(() => document.querySelectorAll('ion-modal').length).toBe(0)
})
