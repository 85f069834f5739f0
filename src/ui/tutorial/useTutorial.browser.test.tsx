import { useRef } from 'react'
import { expect, test, vi } from 'vitest'
import { render } from 'vitest-browser-react'
import { provide, type Registered } from '@/core/registry'
import { PageContext, type OpenPage } from '../page/PageContext'
import { useTutorial } from './useTutorial'

function Explained({ remember }: { remember: () => Promise<void> }) {
  const add = useRef<HTMLButtonElement>(null)
  const search = useRef<HTMLButtonElement>(null)
  useTutorial({
    wasShown: false,
    remember,
    targets: [
      { at: add, text: 'Tap here' },
      { at: search, text: 'Then here' },
    ],
  })
  return (
    <>
      <button ref={add}>Add</button>
      <button ref={search}>Search</button>
    </>
  )
}

test('a hint is shown another time if the next page has opened meanwhile', async () => {
  const page = { name: '/thingPage' } as OpenPage
  const navigator = { page: {} }
  provide('Navigator', () => navigator as Registered['Navigator'])
  const remember = vi.fn<() => Promise<void>>(async () => {})
  const content = (
    <PageContext value={page}>
      <Explained remember={remember} />
    </PageContext>
  )

  const screen = await render(content)
  await new Promise((resolve) => setTimeout(resolve, 1000))
  expect(screen.baseElement.textContent).not.toContain('Tap here')
  expect(remember).not.toHaveBeenCalled()
  await screen.unmount()

  navigator.page = page
  const again = await render(content)
  await expect.element(again.getByText('Tap here')).toBeVisible()
  expect(remember).toHaveBeenCalledOnce()
})

/** A page that is open and shows its first hint. */
async function openWithHint() {
  const page = { name: '/thingPage' } as OpenPage
  provide('Navigator', () => ({ page }) as Registered['Navigator'])
  const screen = await render(
    <PageContext value={page}>
      <Explained remember={async () => {}} />
    </PageContext>,
  )
  await expect.element(screen.getByText('Tap here')).toBeVisible()
  return screen
}

test('whoever follows a hint to another page sees the next one after coming back', async () => {
  const screen = await openWithHint()
  document.querySelector('button')!.click()
  await expect.element(screen.getByText('Tap here')).not.toBeInTheDocument()
  await new Promise((resolve) => setTimeout(resolve, 100))
  screen.container.hidden = true
  await new Promise((resolve) => setTimeout(resolve, 700))
  expect(screen.baseElement.textContent).not.toContain('Then here')
  screen.container.hidden = false
  await expect.element(screen.getByText('Then here')).toBeVisible()
})

test('after "Skip" no hint follows, even for whoever opens the next page and comes back', async () => {
  const screen = await openWithHint()
  await screen.getByRole('button', { name: 'Skip' }).click()
  await expect.element(screen.getByText('Tap here')).not.toBeInTheDocument()
  document.querySelector('button')!.click()
  await new Promise((resolve) => setTimeout(resolve, 100))
  screen.container.hidden = true
  await new Promise((resolve) => setTimeout(resolve, 100))
  screen.container.hidden = false
  await new Promise((resolve) => setTimeout(resolve, 1000))
  expect(screen.baseElement.textContent).not.toContain('Then here')
})
