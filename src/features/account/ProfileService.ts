import { find } from '@/core/registry'
import { BaseService } from '@/platform/http/BaseService'
import { formOf } from '@/platform/http/formOf'
import type { ResponseEntity } from '@/platform/http/ResponseEntity'
import { LinkedAccountModel } from './LinkedAccountModel'
import { LoginModel } from './LoginModel'

declare module '@/core/registry' {
  interface Registered {
    ProfileService: ProfileService
  }
}

type Answer = Promise<ResponseEntity<unknown>>

const LINKED = '/api/user/linkedacc'

interface PhoneReport {
  imei: string
  /** Percent. */
  battery: number
  /** Both are absent when the phone doesn't know where it is. */
  latitude?: number
  longitude?: number
  /** Metres. */
  accuracy?: number
}

/** Keeps the server's record of this phone and of who uses it. */
export class ProfileService extends BaseService {
  /** Where a child's phone is, and how much longer it lasts. */
  updateDevice({ imei, battery, latitude, longitude, accuracy }: PhoneReport): Answer {
    return this.serverRepository.loadEntityData({
      url: '/api/device/',
      method: 'PUT',
      body: {
        imei,
        battery,
        ...(longitude !== undefined && { longitude }),
        ...(latitude !== undefined && { latitude }),
        ...(accuracy !== undefined && { locationaccuracy: accuracy }),
        devicetype: 'PHONE',
      },
    })
  }

  /** How many minutes the app was open on this phone. */
  updateScreenTime(screentime: number): Answer {
    const { accessToken, isAdult } = find('Session')
    return this.serverRepository.loadEntityData({
      url: '/api/device/screentime',
      body: {
        usertoken: accessToken,
        imei: find('DeviceDetails').imei,
        iswatch: false,
        isadult: isAdult,
        screentime,
      },
    })
  }

  updateSelectedLanguage(locale: string): Answer {
    return this.serverRepository.loadEntityData({
      url: '/api/device/',
      method: 'PUT',
      body: {
        imei: find('DeviceDetails').imei,
        devicetype: 'PHONE',
        selectedtranslation: locale.replaceAll('-', ''),
      },
    })
  }

  /** Says where push messages reach this account; an empty token ends them. */
  async updateNotificationToken(notificationToken: string): Promise<void> {
    const storage = find('LocalStorage')
    const { accessToken } = storage
    if (!accessToken) return
    const { imei } = find('DeviceDetails')
    const body = {
      notificationToken,
      username: find('Session').userModel?.username ?? '',
      imei,
      btmac: imei,
      os: 'android',
      appversion: await find('PackageDetails').versionNumber,
    }
    if (!find('Session').isAdult) {
      await this.serverRepository.loadEntityData({ url: '/api/user/child/', method: 'PUT', body })
      return
    }
    const { data } = await this.serverRepository.loadEntityData({
      url: '/api/user/',
      method: 'PUT',
      body,
      decoder: LoginModel.fromJson,
    })
    const email = data?.data?.email
    // The answer may come when the next one has signed in.
    if (email && find('Session').accessToken === accessToken) await storage.writeUserEmail(email)
  }

  getLinkedAcc(): Promise<ResponseEntity<LinkedAccountModel>> {
    return this.serverRepository.loadEntityData({
      url: LINKED,
      method: 'GET',
      query: { usertoken: find('Session').accessToken },
      decoder: LinkedAccountModel.fromJson,
    })
  }

  createLinkedAcc(accountid: string, accounttype: string, accountemail: string): Answer {
    const usertoken = find('Session').accessToken
    return this.serverRepository.loadEntityData({
      url: LINKED,
      body: { usertoken, accounttype, accountid, accountemail, accountavatar: '' },
    })
  }

  deleteLinkedAcc(accountid: string, accounttype: string): Answer {
    const usertoken = find('Session').accessToken
    return this.serverRepository.loadEntityData({
      url: LINKED,
      method: 'DELETE',
      body: { usertoken, accounttype, accountid },
    })
  }

  uploadLogFile(log: Blob): Answer {
    const logfile = new File([log], 'logs-output.txt', { type: 'text/plain' })
    return this.serverRepository.loadEntityData({
      url: '/api/device/debuglog',
      body: formOf({ imei: find('DeviceDetails').imei, logfile }),
    })
  }
}
