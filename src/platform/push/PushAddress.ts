import { action, observable } from 'mobx'

declare module '@/core/registry' {
  interface Registered {
    PushAddress: PushAddress
  }
}

/** Where push messages reach this phone. */
export class PushAddress {
  /** Empty until the push service has given one; it may change. */
  @observable accessor token = ''

  @action keep(token: string): void {
    this.token = token
  }
}
