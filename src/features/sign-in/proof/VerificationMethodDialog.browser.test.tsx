import '@ionic/core/css/core.css'
import { IonApp } from '@/ui/ionic/IonApp'
import { setupIonic } from '@/ui/ionic/setupIonic'
import '@/ui/theme.css'
import { expect, test } from 'vitest'
import { page } from 'vitest/browser'
import { render } from 'vitest-browser-react'
import { Dialogs } from '@/ui/dialogs/Dialogs'
import { showVerificationMethodDialog } from './VerificationMethodDialog'

setupIonic({ mode: 'ios', animated: false })

test.each([
  ['text message', 0, 1],
  ['WhatsApp', 1, 3],
  ['voice call', 2, 2],
])('a code by %s, in row %i, is method %i', async (_, row, method) => {
  await render(
    <IonApp>
      <Dialogs />
    </IonApp>,
  )
  const chosen = showVerificationMethodDialog('+49 151 2345678')
  await page.getByRole('button').nth(row).click()
  expect(await chosen).toBe(method)
})
