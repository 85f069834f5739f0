import { action, computed, observable } from 'mobx'
import { find } from '@/core/registry'
import { StateController } from '@/ui/controllers/StateController'

/** The code on a child's phone. It describes the phone, so that a parent can sign the child in. */
export class ChildQrLoginController extends StateController {
  @observable accessor isCodeShown = false

  @computed get qrData() {
    const { imei, model, osVersion, manufacturer } = find('DeviceDetails')
    return {
      notificationToken: find('PushAddress').token,
      imei,
      os: 'android',
      model,
      osversion: osVersion,
      manufacture: manufacturer,
    }
  }

  get qrDataDisplay(): string {
    return JSON.stringify(this.qrData)
  }

  /** The sign-in key arrives by push message, so there is no code before the push token is known. */
  get isWaiting(): boolean {
    return this.qrData.notificationToken === ''
  }

  @action flip(): void {
    this.isCodeShown = !this.isCodeShown
  }
}
