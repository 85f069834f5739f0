import '@ionic/core/css/core.css'
import { observable } from 'mobx'
import { expect, test } from 'vitest'
import { page } from 'vitest/browser'
import { render } from 'vitest-browser-react'
import { find, provide } from '@/core/registry'
import { ChildModelListItem } from '@/features/people/records/ChildModelListItem'
import { IonApp } from '@/ui/ionic/IonApp'
import { setupIonic } from '@/ui/ionic/setupIonic'
import { PageContext, type OpenPage } from '@/ui/page/PageContext'
import { forAdmin } from './forAdmin'

setupIonic({ mode: 'ios' })

test('the back button works again on a page whose child was handed over and back', async () => {
  const mia = { ...ChildModelListItem.create(), token: 'mia', childadmin: { userToken: 'anna' } }
  const children = observable({ list: [mia] }, {}, { deep: false })
  provide('Session', () => ({ accessToken: 'anna' }) as never)
  provide('ChildListController', () => children as never)
  find('ChildListController')
  const opened: OpenPage = { name: '/watchControl', argument: 'mia', onGone: () => {} }
  const ChildPage = forAdmin(() => 'Settings of the watch')
  await render(
    <IonApp>
      <PageContext value={opened}>
        <ChildPage />
      </PageContext>
    </IonApp>,
  )
  children.list = []
  await expect.poll(() => opened.onBack).toBeDefined()
  children.list = [mia]
  await expect.element(page.getByText('Settings of the watch')).toBeVisible()
  expect(opened.onBack).toBeUndefined()
})
