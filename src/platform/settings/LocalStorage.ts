import { accountScope } from '@/core/accountScope'
import type { RecordKind } from '@/core/records/record'
import { LanguageModel } from '@/core/texts/LanguageModel'
import { OtpModel } from './OtpModel'
import { SharedPreferences } from './SharedPreferences'
import { UserModel } from './UserModel'

declare module '@/core/registry' {
  interface Registered {
    LocalStorage: LocalStorage
  }
}

/** This key really is the empty text. */
const CONSENT_SAFETY_GUIDELINES = ''
const UNANSWERED_WRITE = 'unanswered_write'

/** Removed at sign-out. The language and the explanations already shown stay. */
const KEYS_OF_THE_ACCOUNT = [
  // Must be first, so that nobody is signed in if the app is stopped halfway.
  '_access_token',
  'otp_model',
  'member_code',
  'user_model',
  '_adult_child',
  '_user_email',
  'refresh_feed',
  CONSENT_SAFETY_GUIDELINES,
  'is_24_hour_format',
  'last_update_date',
  'update_shown',
  'update_shown_version',
  'auto_playstate',
  'video_looping',
  'current_cached_page',
  UNANSWERED_WRITE,
]

/** The app's settings: who is signed in, the language, and a handful of flags. */
export class LocalStorage {
  private constructor(readonly sharedPreferences: SharedPreferences) {
    accountScope.whenClosing(() => this.clear())
  }

  static async init(): Promise<LocalStorage> {
    return new LocalStorage(await SharedPreferences.open())
  }

  get accessToken(): string {
    return this.sharedPreferences.text('_access_token')
  }
  writeAccessToken(token?: string): Promise<void> {
    return this.sharedPreferences.set('_access_token', token ?? '', { isSecret: true })
  }
  get isSignedIn(): boolean {
    return this.accessToken !== ''
  }
  /** Somebody is signed in, but the token can't be decrypted now. */
  get isTokenUnreadable(): boolean {
    return !this.isSignedIn && this.sharedPreferences.isUnreadable('_access_token')
  }
  /** Deletes only the stored token. The one in memory is still needed to sign out at the server. */
  async forgetAccessToken(): Promise<void> {
    await this.setHasOldPushToken(true)
    await this.sharedPreferences.forget('_access_token')
  }

  /** True from a sign-in until all data of that account is deleted. */
  get hasTraces(): boolean {
    return this.sharedPreferences.flag('has_traces')
  }
  setHasTraces(hasTraces: boolean): Promise<void> {
    return this.sharedPreferences.set('has_traces', hasTraces)
  }

  /**
   * How far the deletion of the account has come: requested, or done by the server. While this is set,
   * closing the account also deletes what otherwise stays on the phone.
   */
  get erase(): '' | 'asked' | 'done' {
    const stage = this.sharedPreferences.text('erase')
    return stage === 'asked' || stage === 'done' ? stage : ''
  }
  setErase(stage: '' | 'asked' | 'done'): Promise<void> {
    return this.sharedPreferences.set('erase', stage)
  }

  /** A write is under way or got no response, and the pages haven't been read again since. */
  get hasUnansweredWrite(): boolean {
    return this.sharedPreferences.flag(UNANSWERED_WRITE)
  }
  setHasUnansweredWrite(hasUnansweredWrite: boolean): Promise<void> {
    return this.sharedPreferences.set(UNANSWERED_WRITE, hasUnansweredWrite)
  }

  /** True while messages for the last account may still reach this phone. */
  get hasOldPushToken(): boolean {
    return this.sharedPreferences.flag('old_push_token')
  }
  setHasOldPushToken(isOld: boolean): Promise<void> {
    return this.sharedPreferences.set('old_push_token', isOld)
  }

  get userModel(): UserModel {
    return this.readRecord('user_model', UserModel)
  }
  setUserModel(user?: UserModel): Promise<void> {
    return this.writeRecord('user_model', UserModel, user ?? {})
  }

  /** True for an adult's account, false for a child's. */
  get adultChild(): boolean {
    return this.sharedPreferences.flag('_adult_child', true)
  }
  setAdultChild(isAdult: boolean): Promise<void> {
    return this.sharedPreferences.set('_adult_child', isAdult)
  }

  get userEmail(): string {
    return this.sharedPreferences.text('_user_email')
  }
  writeUserEmail(email?: string): Promise<void> {
    return this.sharedPreferences.set('_user_email', email ?? '')
  }

  get otpModel(): OtpModel {
    return this.readRecord('otp_model', OtpModel)
  }
  setOtpModel(otp: OtpModel): Promise<void> {
    return this.writeRecord('otp_model', OtpModel, otp)
  }

  get langId(): string {
    return this.sharedPreferences.text('lang_id')
  }
  setLangId(key?: string): Promise<void> {
    return this.sharedPreferences.set('lang_id', key ?? '')
  }

  /** Undefined until the user has chosen a language. */
  get selectedLanguage(): LanguageModel | undefined {
    const isChosen = this.sharedPreferences.text('selected_language') !== ''
    return isChosen ? this.readRecord('selected_language', LanguageModel) : undefined
  }
  setSelectedLanguage(language: LanguageModel): Promise<void> {
    return this.writeRecord('selected_language', LanguageModel, language)
  }

  get is24HourFormat(): boolean {
    return this.sharedPreferences.flag('is_24_hour_format', true)
  }
  set24HourFormat(is24Hour: boolean): Promise<void> {
    return this.sharedPreferences.set('is_24_hour_format', is24Hour)
  }

  /** Whether the user has read about this release, or chosen to install it. */
  isUpdateShown(version: string): boolean {
    const about = this.sharedPreferences.text('update_shown_version')
    return this.sharedPreferences.flag('update_shown') && about === version
  }
  async setUpdateShown(isShown: boolean, version: string): Promise<void> {
    await Promise.all([
      this.sharedPreferences.set('update_shown_version', version),
      this.sharedPreferences.set('update_shown', isShown),
    ])
  }
  setLastUpdateDate(date: Date): Promise<void> {
    return this.sharedPreferences.set('last_update_date', localIsoText(date))
  }

  get autoPlayState(): string {
    return this.sharedPreferences.text('auto_playstate')
  }
  writeAutoPlayState(state: 'on' | 'on-wifi-only' | 'off'): Promise<void> {
    return this.sharedPreferences.set('auto_playstate', state)
  }
  get loopingVideoState(): boolean {
    return this.sharedPreferences.flag('video_looping')
  }
  writeLoopingVideoState(isLooping: boolean): Promise<void> {
    return this.sharedPreferences.set('video_looping', isLooping)
  }
  get currentCachedPage(): number {
    return this.sharedPreferences.integer('current_cached_page')
  }
  writeCurrentCachedPage(page: number): Promise<void> {
    return this.sharedPreferences.set('current_cached_page', page)
  }

  setConsentSafetyGuidelines(consent: number): Promise<void> {
    return this.sharedPreferences.set(CONSENT_SAFETY_GUIDELINES, consent)
  }

  /** Whether the app has asked for the permissions that calls in the background need. */
  get hasAskedForCalls(): boolean {
    return this.sharedPreferences.flag('asked_for_calls')
  }
  setHasAskedForCalls(): Promise<void> {
    return this.sharedPreferences.set('asked_for_calls', true)
  }

  /** Whether the user didn't want the app to read this phone's location. */
  get hasRefusedLocation(): boolean {
    return this.sharedPreferences.flag('refused_location')
  }
  setHasRefusedLocation(): Promise<void> {
    return this.sharedPreferences.set('refused_location', true)
  }

  get locationSharingMode(): boolean {
    return this.sharedPreferences.flag('_Location_Sharing_Mode')
  }
  setLocationSharing(): Promise<void> {
    return this.sharedPreferences.set('_Location_Sharing_Mode', true)
  }

  get tutorialAlarm(): boolean {
    return this.sharedPreferences.flag('_tutorial_alarm')
  }
  setTutorialAlarm(): Promise<void> {
    return this.sharedPreferences.set('_tutorial_alarm', true)
  }
  get tutorialClassMode(): boolean {
    return this.sharedPreferences.flag('_tutorial_class_mode')
  }
  setTutorialClassMode(): Promise<void> {
    return this.sharedPreferences.set('_tutorial_class_mode', true)
  }
  get tutorialSafeZone(): boolean {
    return this.sharedPreferences.flag('_tutorial_safe_zone')
  }
  setTutorialSafeZone(): Promise<void> {
    return this.sharedPreferences.set('_tutorial_safe_zone', true)
  }
  get tutorialTrackingMode(): boolean {
    return this.sharedPreferences.flag('_tutorial_tracking_mode')
  }
  setTutorialTrackingMode(): Promise<void> {
    return this.sharedPreferences.set('_tutorial_tracking_mode', true)
  }
  get tutorialContacts(): boolean {
    return this.sharedPreferences.flag('_tutorial_contacts')
  }
  setTutorialContacts(): Promise<void> {
    return this.sharedPreferences.set('_tutorial_contacts', true)
  }

  /** Removes the account's settings at sign-out. */
  async clear(): Promise<void> {
    const hasUser = this.isSignedIn || this.isTokenUnreadable
    const marking = hasUser && this.setHasOldPushToken(true)
    const removing = KEYS_OF_THE_ACCOUNT.map((key) => this.sharedPreferences.remove(key))
    await Promise.all([marking, ...removing])
  }

  /** Returns an empty record if none is stored or it can't be read. */
  private readRecord<T>(key: string, kind: RecordKind<T>): T {
    const stored = this.sharedPreferences.text(key)
    if (!stored) return kind.create()
    try {
      return kind.fromJson(JSON.parse(stored))
    } catch {
      return kind.create()
    }
  }

  private writeRecord<T>(key: string, kind: RecordKind<T>, value: T): Promise<void> {
    // The user's record holds the token too.
    const isSecret = kind.recordName === UserModel.recordName
    return this.sharedPreferences.set(key, JSON.stringify(kind.toJson(value)), { isSecret })
  }
}

function localIsoText(date: Date): string {
  const local = new Date(date.getTime() - date.getTimezoneOffset() * 60_000)
  return local.toISOString().slice(0, -1)
}
