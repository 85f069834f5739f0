import { afterEach, expect, test, vi } from 'vitest'
import { wait } from '@/core/wait'
import { dialogStack } from './dialogStack'
import { ToastUtils } from './ToastUtils'

afterEach(() =>
  vi.waitUntil(() => {
    ToastUtils.cancel()
    return !document.querySelector('ion-toast')
  }),
)

test('a toast appears above the tabs, even if the page over them is still closing', async () => {
  document.body.innerHTML = `
    <ion-nav>
      <div style="pointer-events: none">
        <nav data-below-toasts style="position: absolute; inset: auto 0 0; height: 60px">Tabs</nav>
      </div>
    </ion-nav>`
  // Loading them here would take longer than the page slides.
  await Promise.all([import('@ionic/core/components/ion-toast.js'), import('../pictures/pictures')])
  ToastUtils.showToastAlert('Not sent')
  await wait(300)
  document.querySelector('ion-nav > div')!.removeAttribute('style')
  const toast = await vi.waitUntil(() => document.querySelector('ion-toast'))
  expect(toast.positionAnchor).toBe(document.querySelector('nav'))
})

test('a toast covers no row of a sheet that opens right after it', async () => {
  ToastUtils.showToastSuccess('Your request is on its way')
  await Promise.resolve()
  void dialogStack.open(() => null, { form: 'sheet' })
  const toast = await vi.waitUntil(() => document.querySelector('ion-toast'))
  expect(toast.position).toBe('top')
})

test('a toast covers neither the newest messages of a chat nor its text field', async () => {
  document.body.innerHTML =
    '<div data-toasts-on-top style="position: absolute; inset: 0">Chat</div>'
  ToastUtils.showToastSuccess("You're back online")
  const toast = await vi.waitUntil(() => document.querySelector('ion-toast'))
  expect(toast.position).toBe('top')
})
