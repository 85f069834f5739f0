import { expect, test, vi } from 'vitest'
import { render } from 'vitest-browser-react'
import { provide } from '@/core/registry'
import type { CustomCacheManager } from '@/platform/media-cache/CustomCacheManager'
import { CustomCachedNetworkImage } from './CustomCachedNetworkImage'

const dot = 'data:image/gif;base64,R0lGODlhAQABAAAAACH5BAEKAAEALAAAAAABAAEAAAICTAEAOw=='

test('a picture that couldn’t be loaded is loaded again when it comes back into view', async () => {
  const load = vi.fn<() => Promise<string>>().mockRejectedValueOnce(new Error('gone'))
  load.mockResolvedValue(dot)
  provide('CustomCacheManager', () => ({ peek: () => {}, load }) as unknown as CustomCacheManager)
  const screen = await render(
    <div data-testid="list" style={{ height: 200, overflow: 'auto' }}>
      <div>
        <CustomCachedNetworkImage address="frog" label="A frog" errorWidget={<p>Failed</p>} />
      </div>
      <div style={{ height: 2000 }} />
    </div>,
  )
  await expect.element(screen.getByText('Failed')).toBeVisible()
  const list = screen.getByTestId('list').element()
  const scroll = async (top: number) => {
    list.scrollTop = top
    // Longer than the browser takes to report what is in view, and shorter than the usual retry.
    await new Promise((resolve) => setTimeout(resolve, 200))
  }
  await scroll(1000)
  expect(load).toHaveBeenCalledTimes(1)
  await scroll(0)
  expect(load).toHaveBeenCalledTimes(2)
  await expect.element(screen.getByRole('img', { name: 'A frog' })).toBeVisible()
})
