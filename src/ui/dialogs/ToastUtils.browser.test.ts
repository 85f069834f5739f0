import { expect, test, vi } from 'vitest'
import { wait } from '@/core/wait'
import { ToastUtils } from './ToastUtils'

test('a toast stands above the tabs, also when it comes while a page slides away from them', async () => {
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
