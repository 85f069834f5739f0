import { find } from '@/core/registry'
import { BaseService, type Answer } from '@/platform/http/BaseService'
import { formOf } from '@/platform/http/formOf'
import { ResponseEntity } from '@/platform/http/ResponseEntity'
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
  /** Latitude and longitude are undefined if the phone doesn't know its position. */
  latitude?: number
  longitude?: number
  /** Metres. */
  accuracy?: number
}

/** Requests about phones with the app, and about their users. */
export class ProfileService extends BaseService {
  /** Sends the position and battery level of a child's phone. */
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

  /** Marks a phone's position as unknown, which removes it from the map. */
  clearPhoneLocation(imei: string): Answer {
    return this.change('/api/device/', { imei, longitude: 0, latitude: 0, devicetype: 'PHONE' })
  }

  /** Sends how many minutes the app was open on this phone. */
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

  /** Sends the token that push messages for this account go to. An empty token stops them. */
  async updateNotificationToken(notificationToken: string): Answer {
    if (!find('Session').isSignedIn) return ResponseEntity.over()
    const { imei } = find('DeviceDetails')
    const body = {
      notificationToken,
      username: find('Session').userModel?.username ?? '',
      imei,
      btmac: imei,
      os: 'android',
      appversion: await find('PackageDetails').versionNumber,
    }
    if (!find('Session').isAdult) return this.change('/api/user/child/', body)
    const entity = await this.serverRepository.loadEntityData({
      url: '/api/user/',
      method: 'PUT',
      body,
      decoder: LoginModel.fromJson,
    })
    const email = entity.data?.data?.email
    if (email) await find('LocalStorage').writeUserEmail(email)
    return entity
  }

  /** Reads the signed-in adult. There is no GET for this; a PUT without values changes nothing. */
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
