import { action, observable } from 'mobx'

/** Where push messages reach this phone. */
class PushAddress {
  /** Empty until the push service has given one; it may change. */
  @observable accessor token = ''

  @action keep(token: string): void {
    this.token = token
  }
}

export const pushAddress = new PushAddress()
