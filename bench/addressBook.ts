import type { Page } from 'playwright-core'
import type { Measure } from '../scripts/bench'
import { mediansInTurns } from './tools/median'
import { openApp, phone } from './tools/openApp'
import { signIn } from './tools/signIn'

const CONTACTS = 5000

/** Searches a long address book for a person who may call a watch. */
export default async function addressBook(): Promise<Measure[]> {
  const { cloud, url, browser, close } = await openApp()
  const page = await browser.newPage(phone)
  await signIn(page, `${url}?contacts=${CONTACTS}`, cloud.family.adults[1]!)
  await page.getByRole('tab', { name: 'Settings' }).click()
  for (const name of [/^Emma/, 'Allowed callers', 'Add'])
    await page.getByRole('button', { name }).last().click()
  await page.getByText('Ada Ahorn 0').waitFor()
  // The map of the first page is still being drawn below.
  await page.waitForTimeout(10_000)

  const { ours, floor } = await mediansInTurns(
    21,
    () => keystroke(page),
    () => plainFilter(page),
  )
  await close()
  return [{ name: 'keystroke in a search over 5,000 contacts in ms', ours, floor, bar: 1.5 }]
}

/** Types or deletes a letter, and measures the time until the next frame is painted, in ms. */
function keystroke(page: Page): Promise<number> {
  return page.evaluate(async () => {
    const fields = document.querySelectorAll<HTMLInputElement>('input[inputmode=search]')
    const field = [...fields].findLast((one) => one.checkVisibility())!
    await new Promise(requestAnimationFrame)
    const start = performance.now()
    // Like typing: React doesn't notice a value that is set on the field itself.
    Reflect.set(HTMLInputElement.prototype, 'value', field.value === 'k' ? 'kl' : 'k', field)
    field.dispatchEvent(new Event('input', { bubbles: true }))
    await new Promise(requestAnimationFrame)
    await new Promise((resolve) => setTimeout(resolve))
    return performance.now() - start
  })
}

function plainFilter(page: Page): Promise<number> {
  return page.evaluate(async (count) => {
    const people = Array.from({ length: count }, (_, index) => ({
      name: `Kira Klee ${index}`,
      phone: `+1556${index}`,
    }))
    await new Promise(requestAnimationFrame)
    const start = performance.now()
    const found = people.filter(
      ({ name, phone }) => name.toLowerCase().includes('kl') || phone.includes('kl'),
    )
    await new Promise(requestAnimationFrame)
    await new Promise((resolve) => setTimeout(resolve))
    return found.length === count ? performance.now() - start : NaN
  }, CONTACTS)
}
