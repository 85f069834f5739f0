import { action, computed, observableRef } from 'mobx'
import { accountScope } from '@/core/accountScope'
import { find } from '@/core/registry'
import type { UserModel } from '../settings/UserModel'

declare module '@/core/registry' {
  interface Registered {
    Session: Session
  }
}

/** Who is signed in on this phone. */
export class Session {
  @observableRef accessor userModel: UserModel | undefined = find('LocalStorage').userModel

  constructor() {
    accountScope.whenClosing(() => this.keep(undefined))
  }

  /** At the start of the app, resumes the account or finishes an interrupted sign-out. */
  async resume(): Promise<void> {
    const storage = find('LocalStorage')
    if (this.isSignedIn) {
      accountScope.resume()
      await storage.setHasTraces(true)
    }
    // A token that can't be decrypted now may be readable at the next start. A deleted account is
    // closed by `finishDeletion`, once everything that must be erased is registered.
    else if (storage.hasTraces && !storage.isTokenUnreadable && !storage.erase) await this.end()
  }

  async begin(): Promise<void> {
    await accountScope.begin()
    await find('LocalStorage').setHasTraces(true)
  }

  /** Closes the account and deletes its data from the phone. */
  async end(): Promise<void> {
    const storage = find('LocalStorage')
    if (storage.erase) accountScope.eraseWhenClosing()
    await accountScope.close()
    await Promise.all([storage.setHasTraces(false), storage.setErase('')])
  }

  /** The user's token for the server. Empty if nobody is signed in. */
  get accessToken(): string {
    return find('LocalStorage').accessToken
  }

  get isSignedIn(): boolean {
    return this.accessToken !== ''
  }

  /** True for an adult's account, false for a child's. */
  get isAdult(): boolean {
    return find('LocalStorage').adultChild
  }

  /** The id of the user's own document: an adult's phone number, a child's user name. */
  @computed get fireStoreUserNo(): string | undefined {
    return this.isAdult ? this.userModel?.phoneNumber : this.userModel?.username
  }

  @computed get name(): string {
    return (this.isAdult ? this.userModel?.fullname : this.userModel?.name) ?? ''
  }

  @action keep(user: UserModel | undefined): void {
    this.userModel = user
  }
}
