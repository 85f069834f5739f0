import { beforeEach, expect, test } from 'vitest'
import { find, provide } from '@/core/registry'
import { reportError, reportErrorsTo } from '@/core/reportError'
import { Logger } from '../log/Logger'
import type { Session } from '../session/Session'
import { LocalStorage } from '../settings/LocalStorage'
import { CrashlyticsUtil } from './CrashlyticsUtil'

let log = ''

beforeEach(async () => {
  log = ''
  const storage = await LocalStorage.init()
  provide('LocalStorage', () => storage)
  provide('Session', () => ({ accessToken: 'anna' }) as Session)
  provide('CrashlyticsUtil', () => new CrashlyticsUtil())
  provide('Logger', () => new Logger((_, lines) => (log += lines.join('\n'))))
})

test('a report says what the app was doing, and nothing private', async () => {
  reportErrorsTo((module, error) => find('CrashlyticsUtil').sendReport(error, { module }))
  reportError('HomeController', new Error('No map for anna at +15550001'))
  await expect.poll(() => log).toContain('module: HomeController')
  expect(log).toContain('No map for ******** at ********')
  for (const line of ['appState: FOREGROUND', 'connectionState: ', 'haveInternet: true'])
    expect(log).toContain(line)

  find('CrashlyticsUtil').sendReport('Odd')
  await expect.poll(() => log).toContain('module: null')
})
