import 'fake-indexeddb/auto'
import { onTestFinished } from 'vitest'
import { provide } from '@/core/registry'
import { LocalCloud } from '../../../../local-cloud/LocalCloud'
import type { DeviceDetails } from '../../device/DeviceDetails'
import type { PackageDetails } from '../../device/PackageDetails'
import { Logger } from '../../log/Logger'
import type { NetworkTime } from '../../NetworkTime'
import type { LocalStorage } from '../../settings/LocalStorage'
import { Session } from '../../session/Session'
import { ServerRepository } from '../ServerRepository'

/**
 * Provides what services need, without a page: the real `ServerRepository`, connected to a local cloud
 * of the test's own, with Anna signed in.
 */
export async function signedInApp({ adultChild = true } = {}): Promise<{ cloud: LocalCloud }> {
  const cloud = await LocalCloud.start()
  onTestFinished(() => cloud.stop())
  const { token, ...anna } = cloud.family.adults[0]!
  const storage: { -readonly [K in keyof LocalStorage]?: LocalStorage[K] } = {
    erase: '',
    setErase: async (stage) => void (storage.erase = stage),
    setHasTraces: async () => {},
    hasUnansweredWrite: false,
    setHasUnansweredWrite: async (has) => void (storage.hasUnansweredWrite = has),
    accessToken: token,
    adultChild,
    langId: 'en',
    userModel: { token, username: anna.username, phoneNumber: anna.phoneNumber },
    writeUserEmail: async () => {},
    setHasRefusedLocation: async () => {},
  }
  const device = { imei: 'phone-of-anna', model: 'Test', osVersion: '16', manufacturer: 'Nobody' }
  provide('LocalStorage', () => storage as LocalStorage)
  provide('Session', () => new Session())
  provide('DeviceDetails', () => device as DeviceDetails)
  provide('PackageDetails', () => ({ versionNumber: Promise.resolve('1.0.0') }) as PackageDetails)
  provide('Logger', () => new Logger(() => {}))
  provide('NetworkTime', () => ({ now: () => Date.now() }) as NetworkTime)
  provide('ServerRepository', () => new ServerRepository(cloud.url))
  return { cloud }
}
