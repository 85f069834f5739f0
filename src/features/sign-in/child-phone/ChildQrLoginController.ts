import { action, computed, observable } from 'mobx'
import { find } from '@/core/registry'
import { StateController } from '@/ui/controllers/StateController'

/** What a child's phone tells about itself, so that a parent can let it in. */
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

  /** Without a push address the key for the child couldn't arrive. */
  get isWaiting(): boolean {
    return this.qrData.notificationToken === ''
  }

  @action flip(): void {
    this.isCodeShown = !this.isCodeShown
  }
}
