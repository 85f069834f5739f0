import '@ionic/core/css/core.css'
import { expect, test } from 'vitest'
import { page } from 'vitest/browser'
import { render } from 'vitest-browser-react'
import { Dialogs } from '@/ui/dialogs/Dialogs'
import { IonApp } from '@/ui/ionic/IonApp'
import { setupIonic } from '@/ui/ionic/setupIonic'
import { chooseAbout } from './chooseAbout'

setupIonic({ mode: 'ios', animated: false })

const button = (name: string) => page.getByRole('button', { name, exact: true })

test('a status that was written and saved is lost by going back only if the user agrees', async () => {
  await render(
    <IonApp>
      <Dialogs />
    </IonApp>,
  )
  const about = chooseAbout('At home')
  await button('At home').click()
  await page.getByRole('textbox').fill('On a boat')
  await button('save').click()
  await button('back').click()
  await button('cancel').click()
  await button('done').click()
  expect(await about).toBe('On a boat')
})
