import { reaction } from 'mobx'
import { find, provide } from '@/core/registry'
import { reportErrorsTo } from '@/core/reportError'
import { isNoLine } from '../line/NoLine'
import { AnalyticsObserver } from './AnalyticsObserver'
import { CrashlyticsUtil } from './CrashlyticsUtil'
import { RemoteConfig } from './RemoteConfig'

/** From here on the app tells of its errors and pages, and hears what is switched on. */
export function startTelemetry(): void {
  provide('CrashlyticsUtil', () => new CrashlyticsUtil())
  const crashes = find('CrashlyticsUtil')
  const report = (error: unknown, module?: string) => {
    if (!isLineTrouble(error)) crashes.sendReport(error, { module })
  }
  reportErrorsTo((module, error) => report(error, module))
  window.addEventListener('error', ({ error }) => report(error))
  window.addEventListener('unhandledrejection', ({ reason }) => report(reason))

  reaction(
    () => find('Navigator').current,
    (route) => AnalyticsObserver.callback(route),
  )

  provide('RemoteConfig', () => new RemoteConfig())
  void find('RemoteConfig').fetchAndActivate()
}

/** Lines break all the time; that is no fault of the app. */
function isLineTrouble(error: unknown): boolean {
  if (!(error instanceof Error)) return false
  const isFailedFetch = error instanceof TypeError && /fetch|network/i.test(error.message)
  return isFailedFetch || isNoLine(error) || /client is offline/.test(error.message)
}
