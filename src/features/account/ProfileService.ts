import { find } from '@/core/registry'
import { BaseService, type Answer } from '@/platform/http/BaseService'
import { formOf } from '@/platform/http/formOf'
import { LinkedAccountModel } from './linked-accounts/LinkedAccountModel'
import { LoginModel } from './LoginModel'

declare module '@/core/registry' {
  interface Registered {
    ProfileService: ProfileService
  }
}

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
    return this.change('/api/device/', {
      imei,
      battery,
      ...(longitude !== undefined && { longitude }),
      ...(latitude !== undefined && { latitude }),
      ...(accuracy !== undefined && { locationaccuracy: accuracy }),
      devicetype: 'PHONE',
    })
  }

  /** How many minutes the app was open on this phone. */
  updateScreenTime(screentime: number): Answer {
    const { accessToken, isAdult } = find('Session')
    return this.tell('/api/device/screentime', {
      usertoken: accessToken,
      imei: find('DeviceDetails').imei,
      iswatch: false,
      isadult: isAdult,
      screentime,
    })
  }

  updateSelectedLanguage(locale: string): Answer {
    return this.change('/api/device/', {
      imei: find('DeviceDetails').imei,
      devicetype: 'PHONE',
      selectedtranslation: locale.replaceAll('-', ''),
    })
  }

  /** Says where push messages reach this account; an empty token ends them. */
  async updateNotificationToken(notificationToken: string): Promise<void> {
    if (!find('Session').isSignedIn) return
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
      await this.change('/api/user/child/', body)
      return
    }
    const { data } = await this.serverRepository.loadEntityData({
      url: '/api/user/',
      method: 'PUT',
      body,
      decoder: LoginModel.fromJson,
    })
    const email = data?.data?.email
    if (email) await find('LocalStorage').writeUserEmail(email)
  }

  /** An adult as the server knows them now. The request changes nothing, as it names no value. */
  readUser(): Answer<LoginModel> {
    const username = find('Session').userModel?.username ?? ''
    return this.serverRepository.loadEntityData({
      url: '/api/user/',
      method: 'PUT',
      body: formOf({ token: this.ownToken, username }),
      decoder: LoginModel.fromJson,
    })
  }

  getLinkedAcc(): Answer<LinkedAccountModel> {
    return this.read(LINKED, { usertoken: this.ownToken }, LinkedAccountModel.fromJson)
  }

  createLinkedAcc(accountid: string, accounttype: string, accountemail: string): Answer {
    const usertoken = this.ownToken
    return this.tell(LINKED, { usertoken, accounttype, accountid, accountemail, accountavatar: '' })
  }

  deleteLinkedAcc(accountid: string, accounttype: string): Answer {
    const usertoken = this.ownToken
    return this.remove(LINKED, { usertoken, accounttype, accountid })
  }

  uploadLogFile(log: Blob): Answer {
    const logfile = new File([log], 'logs-output.txt', { type: 'text/plain' })
    return this.tell('/api/device/debuglog', formOf({ imei: find('DeviceDetails').imei, logfile }))
  }
}
