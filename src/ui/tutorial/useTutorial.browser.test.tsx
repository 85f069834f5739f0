import { useRef } from 'react'
import { expect, test, vi } from 'vitest'
import { render } from 'vitest-browser-react'
import { provide, type Registered } from '@/core/registry'
import { PageContext, type OpenPage } from '../page/PageContext'
import { useTutorial } from './useTutorial'

function Explained({ remember }: { remember: () => Promise<void> }) {
  const button = useRef<HTMLButtonElement>(null)
  useTutorial({ wasShown: false, remember, targets: [{ at: button, text: 'Tap here' }] })
  return <button ref={button}>Add</button>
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
