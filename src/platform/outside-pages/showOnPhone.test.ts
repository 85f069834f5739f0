import { beforeEach, expect, test, vi } from 'vitest'
import { show } from './showOnPhone'

const plugin = vi.hoisted(() => ({
  listeners: new Map<string, (event: object) => void>(),
  openWebView: vi.fn<(options: object) => Promise<object>>(async () => ({ id: 'page' })),
  close: vi.fn<(options: { id: string }) => Promise<void>>(async () => {}),
}))
vi.mock('@capgo/inappbrowser', () => ({
  ToolBarType: { COMPACT: 'compact' },
  InAppBrowser: {
    addListener: async (name: string, tell: (event: object) => void) =>
      void plugin.listeners.set(name, tell),
    removeAllListeners: async () => plugin.listeners.clear(),
    openWebView: plugin.openWebView,
    close: plugin.close,
  },
}))

const told: string[] = []
const page = {
  address: 'https://shop.example.com/pay',
  title: 'Pay',
  returnsTo: 'https://app.example.com/back',
  onProgress: (share: number) => told.push(String(share)),
  onReturn: (address: string) => told.push(address),
  onClose: () => told.push('closed'),
}
const tell = (name: string, event: object = { id: 'page' }) => plugin.listeners.get(name)?.(event)

beforeEach(() => {
  told.length = 0
  vi.clearAllMocks()
})

test('a page reports when it leads back to the app, until it is closed', async () => {
  const close = await show(page, {} as HTMLElement)
  tell('urlChangeEvent', { url: 'https://shop.example.com/pay?back=https://app.example.com/back' })
  tell('browserPageLoaded')
  tell('urlChangeEvent', { url: 'https://app.example.com/back/success' })
  await close()
  tell('closeEvent')
  expect(told).toEqual(['1', 'https://app.example.com/back/success'])
  expect(plugin.close).toHaveBeenCalledOnce()
})

test('a page that the user has closed is not closed again', async () => {
  const close = await show(page, {} as HTMLElement)
  tell('closeEvent')
  await close()
  expect(told).toEqual(['closed'])
  expect(plugin.close).not.toHaveBeenCalled()
})

test('a shop stays open when a window closes that it had opened, and takes the others with it', async () => {
  const close = await show(page, {} as HTMLElement)
  for (const id of ['offer', 'bank']) tell('popupWindowOpened', { id })
  tell('closeEvent', { id: 'offer' })
  expect(told).toEqual([])
  await close()
  expect(plugin.close.mock.calls).toEqual([[{ id: 'page' }], [{ id: 'bank' }]])
})

test.each([
  ['https://shop.example.com/pay', ['app.example.com']],
  ['https://app.example.com/shop', []],
])('no host that %s needs is blocked', async (address, blockedHosts) => {
  await show({ ...page, address }, {} as HTMLElement)
  expect(plugin.openWebView).toHaveBeenCalledWith(
    expect.objectContaining({ blockedHosts, preventDeeplink: true }),
  )
})

test('a website that never leads back to the app is only shown', async () => {
  const onClose = () => told.push('closed')
  await show({ address: 'https://example.com/privacy', title: '', onClose }, {} as HTMLElement)
  tell('urlChangeEvent', { url: 'https://example.com/contact' })
  tell('browserPageLoaded')
  tell('closeEvent')
  expect(told).toEqual(['closed'])
  expect(plugin.openWebView).toHaveBeenCalledWith(expect.objectContaining({ blockedHosts: [] }))
})
