import { beforeEach, expect, test, vi } from 'vitest'
import { provide } from '@/core/registry'
import { setEnvironment } from '../environment'
import { LocalStorage } from '../settings/LocalStorage'
import { file } from '../testing/preferences'
import { RemoteConfig } from './RemoteConfig'

vi.mock('@capacitor/preferences', () => import('../testing/preferences'))

const ask = vi.fn<typeof fetch>()

beforeEach(() => {
  file.clear()
  vi.useFakeTimers()
  vi.stubGlobal('fetch', ask)
  setEnvironment('REMOTE_CONFIG_URL=https://config.test/fetch\nCLOUD_APP_ID=1:2:web:3')
})

async function start(reply: () => Response): Promise<RemoteConfig> {
  const storage = await LocalStorage.init()
  provide('LocalStorage', () => storage)
  ask.mockImplementation(async () => reply())
  const config = new RemoteConfig()
  await config.fetchAndActivate()
  return config
}

const offline = () => {
  throw new TypeError('Failed to fetch')
}

test('a switch has the value that was fetched last, even after a start without a connection', async () => {
  expect((await start(offline)).getBool('showQMControls')).toBe(false)

  const entries = { showQMControls: 'true', showCameraQr: 'off' }
  const config = await start(() => Response.json({ entries, state: 'UPDATE' }))
  expect(config.getBool('showQMControls')).toBe(true)
  expect(config.getBool('showCameraQr')).toBe(false)
  const [, request] = ask.mock.lastCall!
  expect(request?.method).toBe('POST')
  expect(JSON.parse(request?.body as string)).toMatchObject({ app_id: '1:2:web:3' })

  for (const useless of [
    offline,
    () => Response.json({ state: 'NO_CHANGE' }),
    () => Response.error(),
  ])
    expect((await start(useless)).getBool('showQMControls')).toBe(true)

  const empty = await start(() => Response.json({ state: 'EMPTY_CONFIG' }))
  expect(empty.getBool('showQMControls')).toBe(false)
})

test('a request without a response is sent again', async () => {
  const storage = await LocalStorage.init()
  provide('LocalStorage', () => storage)
  ask.mockReset()
  ask.mockReturnValueOnce(new Promise(() => {}))
  ask.mockImplementation(async () => Response.json({ entries: { showQMControls: 'true' } }))
  const config = new RemoteConfig()
  void config.fetchAndActivate()
  await vi.dynamicImportSettled()
  await vi.advanceTimersByTimeAsync(25_000)
  expect(config.getBool('showQMControls')).toBe(true)
})
