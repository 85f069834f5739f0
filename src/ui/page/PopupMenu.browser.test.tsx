import '@ionic/core/css/core.css'
import '../theme.css'
import { expect, test } from 'vitest'
import { page } from 'vitest/browser'
import { render } from 'vitest-browser-react'
import { IonApp } from '../ionic/IonApp'
import { setupIonic } from '../ionic/setupIonic'
import { PopupMenu } from './PopupMenu'

setupIonic({ mode: 'ios' })

test.each(['ltr', 'rtl'])('a menu at the edge stays on the screen (%s)', async (dir) => {
  document.documentElement.dir = dir
  const title = 'Clear all notifications of this month'
  let isTapped = false
  const onTap = () => (isTapped = true)
  await render(
    <IonApp>
      <div style={{ display: 'flex', justifyContent: 'flex-end' }}>
        <PopupMenu icon="" label="More" entries={[{ title, icon: 'delete', onTap }]} />
      </div>
    </IonApp>,
  )
  await page.getByRole('button', { name: 'More' }).click()
  const entry = page.getByRole('menuitem', { name: title })
  await expect.element(entry).toBeVisible()
  const { left, right } = entry.element().getBoundingClientRect()
  expect(left).toBeGreaterThanOrEqual(4)
  expect(right).toBeLessThanOrEqual(innerWidth - 4)
  await entry.click()
  await expect.poll(() => isTapped).toBe(true)
  document.documentElement.dir = 'ltr'
})

test.each([
  ['ltr', 'right'],
  ['rtl', 'left'],
] as const)('a menu ends where its button does (%s)', async (dir, end) => {
  document.documentElement.dir = dir
  await render(
    <IonApp>
      <div style={{ display: 'flex', justifyContent: 'flex-end', marginInlineEnd: 60 }}>
        <PopupMenu
          icon=""
          label="More"
          entries={[{ title: 'Clear', icon: 'delete', onTap() {} }]}
        />
      </div>
    </IonApp>,
  )
  const button = page.getByRole('button', { name: 'More' })
  const edge = button.element().getBoundingClientRect()[end]
  await button.click()
  const menu = page.getByRole('menu')
  await expect.element(menu).toBeVisible()
  expect(Math.abs(menu.element().getBoundingClientRect()[end] - edge)).toBeLessThan(20)
  document.documentElement.dir = 'ltr'
})

test('a page can close while its menu is open', async () => {
  const entries = [{ title: 'Delete', icon: 'delete', onTap: () => {} } as const]
  const app = (hasPage: boolean) => (
    <IonApp>{hasPage && <PopupMenu icon="" label="More" entries={entries} />}</IonApp>
  )
  const screen = await render(app(true))
  await page.getByRole('button', { name: 'More' }).click()
  await expect.element(page.getByRole('menuitem')).toBeVisible()
  await screen.rerender(app(false))
  await expect.element(page.getByRole('menuitem')).not.toBeInTheDocument()
})
