import { action, observable } from 'mobx'

declare module '@/core/registry' {
  interface Registered {
    PushAddress: PushAddress
  }
}

/** The phone's current push token. */
export class PushAddress {
  /** Empty until the push service has sent a token, which may change later. */
  @observable accessor token = ''

  @action keep(token: string): void {
    this.token = token
  }
}
