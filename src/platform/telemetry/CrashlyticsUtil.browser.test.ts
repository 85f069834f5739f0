import { beforeEach, expect, test } from 'vitest'
import { find, provide } from '@/core/registry'
import { reportError, reportErrorsTo } from '@/core/reportError'
import { Logger } from '../log/Logger'
import { CrashlyticsUtil } from './CrashlyticsUtil'

let log = ''

beforeEach(() => {
  log = ''
  provide('CrashlyticsUtil', () => new CrashlyticsUtil())
  provide('Logger', () => new Logger((_, lines) => (log += lines.join('\n'))))
})

test('a report says what the app was doing', async () => {
  reportErrorsTo((module, error) => find('CrashlyticsUtil').sendReport(error, { module }))
  reportError('HomeController', new Error('No map'))
  await expect.poll(() => log).toContain('module: HomeController')
  for (const line of ['No map', 'appState: FOREGROUND', 'connectionState: ', 'haveInternet: true'])
    expect(log).toContain(line)

  find('CrashlyticsUtil').sendReport('Odd')
  await expect.poll(() => log).toContain('module: null')
})
