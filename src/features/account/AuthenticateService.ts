import { accountScope } from '@/core/accountScope'
import { decimal, withPoint } from '@/core/decimal'
import { find } from '@/core/registry'
import { BaseService, type Answer } from '@/platform/http/BaseService'
import { formOf } from '@/platform/http/formOf'
import type { ServerCall } from '@/platform/http/ServerRepository'
import { UserModel } from '@/platform/settings/UserModel'
import { deviceFields, selectedTranslation } from './deviceFields'
import { LoginModel } from './LoginModel'
import { RegisterChildModel } from './RegisterChildModel'

declare module '@/core/registry' {
  interface Registered {
    AuthenticateService: AuthenticateService
  }
}

export interface NewAdult {
  username: string
  fullname: string
  email: string
  phoneNumber: string
  password: string
  /** Written yyyy-MM-dd, or empty. */
  birthdate: string
  country?: string
  /** The Google or Facebook account used to sign up. Both fields are set, or neither. */
  linkAccId?: string
  linkAccType?: string
}

/** A child's data from a form. Weight and height are as the parent typed them. */
interface ChildForm {
  name: string
  username: string
  birthdate: string
  weight: string
  height: string
  gender: string
  gendershort: string
  about: string
  picture?: File
}

export interface NewChild extends ChildForm {
  password: string
}

export interface ChildProfile extends ChildForm {
  /** The child's token. */
  token: string
  interest: string
  /** One text for each school. */
  education: string[]
}

export interface AdultProfile {
  fullname: string
  email: string
  about: string
  picture?: File
}

/** How a one-time code is sent: 1 by text message, 2 by voice call, 3 by WhatsApp. */
export type OtpMode = 1 | 2 | 3

/** Requests about accounts: signing up, in and out, passwords, one-time codes and profiles. */
export class AuthenticateService extends BaseService {
  login(dialCode: string, phone: string, password: string): Answer<LoginModel> {
    return this.enter({
      url: '/api/user/login',
      body: {
        phone: dialCode + phone,
        password,
        ...deviceFields(),
        selectedtranslation: selectedTranslation(),
      },
      decoder: LoginModel.fromJson,
    })
  }

  /** `notificationToken` is the phone's token for push messages. */
  register(adult: NewAdult, notificationToken = ''): Answer<LoginModel> {
    const { username, email, password, fullname, phoneNumber, linkAccId, linkAccType } = adult
    const { btmac: _same, ...device } = deviceFields()
    const isLinked = linkAccId !== undefined && linkAccType !== undefined
    return this.enter({
      url: '/api/user/register',
      body: formOf({
        username,
        email,
        password,
        fullname,
        phoneNumber,
        ...device,
        notificationToken,
        linkedaccountid: isLinked ? linkAccId : undefined,
        linkedaccounttype: isLinked ? linkAccType : undefined,
        birthdate: adult.birthdate ? atMidnight(adult.birthdate) : undefined,
        country: adult.country || undefined,
      }),
      decoder: LoginModel.fromJson,
    })
  }

  loginLinkedAcc(accounttype: string, accountid: string, accountemail: string): Answer<LoginModel> {
    return this.enter({
      url: '/api/user/loginacc',
      body: {
        accounttype,
        accountid,
        accountemail,
        ...deviceFields(),
        selectedtranslation: selectedTranslation(),
      },
      decoder: LoginModel.fromJson,
    })
  }

  loginChild(key: string): Answer<UserModel> {
    return this.enter({
      url: '/api/user/child/login',
      body: {
        imei: find('DeviceDetails').imei,
        key,
        selectedtranslation: selectedTranslation(),
      },
      decoder: UserModel.fromJson,
    })
  }

  /**
   * Sends what a parent has scanned from the child's phone. The server then sends that phone the
   * sign-in key by push message.
   */
  childQrLogin(query: Record<string, string>): Answer {
    return this.read('/api/user/child/keys', query)
  }

  /**
   * Signs out the user or, with `token`, a child. `isUnbind` means that a parent does so to unlink the
   * child's phone.
   */
  logout({ isUnbind = false, token }: { isUnbind?: boolean; token?: string } = {}): Answer {
    const session = find('Session')
    const isAdult = token === undefined && session.isAdult
    return this.tell(isAdult ? '/api/user/logout' : '/api/user/child/logout', {
      token: token ?? session.accessToken,
      ...(isUnbind && { triggeredby: session.accessToken }),
    })
  }

  forgotPassword(phone: string, newpassword: string): Answer {
    return this.change('/api/user/password', { phone, newpassword })
  }

  changePassword(oldpassword: string, newpassword: string): Answer {
    return this.change('/api/user/updatepassword', {
      usertoken: this.ownToken,
      oldpassword,
      newpassword,
    })
  }

  /** Succeeds if the name or number is free, and is refused if it is taken. */
  verifyAccount({ phone, username }: { phone?: string; username?: string }): Answer {
    return this.read('/api/user/verify', {
      ...(username !== undefined && { username }),
      ...(phone !== undefined && { phone }),
    })
  }

  verifyChildAccount(username: string): Answer {
    return this.read('/api/user/child/verify', { username })
  }

  async registerChild(child: NewChild): Answer<RegisterChildModel> {
    const { name, username, password, gender, gendershort, about, picture } = child
    return this.serverRepository.loadEntityData({
      url: '/api/user/child/',
      body: formOf({
        parentToken: this.ownToken,
        name,
        username,
        birthdate: atMidnight(child.birthdate),
        password,
        weight: withPoint(numberIn(child.weight)),
        height: withPoint(numberIn(child.height)),
        gender,
        gendershort,
        about,
        img: picture,
      }),
      decoder: RegisterChildModel.fromJson,
    })
  }

  async editProfile(child: ChildProfile): Answer<UserModel> {
    const { token, name, username, about, interest, education, birthdate, picture } = child
    return this.serverRepository.loadEntityData({
      url: '/api/user/child/',
      method: 'PUT',
      body: formOf({
        token,
        name,
        username,
        weight: numberIn(child.weight),
        height: numberIn(child.height),
        about,
        interest,
        education,
        birthdate: birthdate ? atMidnight(birthdate) : undefined,
        gender: child.gender || undefined,
        gendershort: child.gendershort || undefined,
        img: picture,
      }),
      decoder: UserModel.fromJson,
    })
  }

  editAdultProfile(profile: AdultProfile): Answer<LoginModel> {
    const { fullname, email, about, picture } = profile
    return this.serverRepository.loadEntityData({
      url: '/api/user/',
      method: 'PUT',
      body: formOf({ ...ownIdentity(), fullname, email, about, img: picture }),
      decoder: LoginModel.fromJson,
    })
  }

  requestEmailOtp(email: string): Answer {
    return this.tell('/api/user/otpemail', { ...ownIdentity(), email, otplength: 6 })
  }

  verifyEmailOtp(otp: string, email: string): Answer {
    return this.tell('/api/user/otpverify', { ...ownIdentity(), email, otp })
  }

  /** Resolves to the id that `checkOtp` needs. */
  sendOtp(phonenum: string, mode: OtpMode): Answer<string> {
    return this.serverRepository.loadEntityData({
      url: '/api/etc/sendotp',
      query: { phonenum, mode: String(mode) },
      decoder: String,
    })
  }

  checkOtp(phonenum: string, otpcode: string, sid: string): Answer {
    return this.read('/api/etc/sendotp', { phonenum, otpcode, sid })
  }

  deleteAccount(): Answer {
    return this.remove('/api/user/deactivate', { usertoken: this.ownToken })
  }

  /** Aborts a pending sign-out, which would end the new session. */
  private enter<T>(call: ServerCall<T>): Answer<T> {
    accountScope.abortSignOut()
    return this.serverRepository.loadEntityData({ ...call, isForAnybody: true })
  }
}

function ownIdentity() {
  return {
    username: find('Session').userModel?.username ?? '',
    token: find('Session').accessToken,
  }
}

const atMidnight = (date: string): string => `${date}T00:00:00+00:00`

function numberIn(text: string): number {
  const number = decimal(text)
  if (Number.isNaN(number)) throw new Error('Weight and height must be numbers.')
  return number
}
