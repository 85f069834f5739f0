import type { IncomingMessage, ServerResponse } from 'node:http'
import { json } from 'node:stream/consumers'
import type { LocalCloud } from '../LocalCloud'

/** In seconds. */
const HOUR = 3600
/** Turns off the check that the user is no robot. */
const noQuestions = {
  recaptchaKey: 'projects/local/keys/local',
  recaptchaEnforcementState: [{ provider: 'PHONE_PROVIDER', enforcementState: 'OFF' }],
}

/** Verifies phone numbers, in the format of the cloud project's official client. */
export class PhoneVerification {
  constructor(private readonly cloud: LocalCloud) {}

  handle(request: IncomingMessage, response: ServerResponse): boolean {
    const { pathname } = new URL(request.url ?? '', 'http://cloud')
    if (!pathname.startsWith('/identitytoolkit.googleapis.com/')) return false
    void this.answer(pathname.split('/').at(-1)!, request, response)
    return true
  }

  private async answer(method: string, request: IncomingMessage, response: ServerResponse) {
    if (await this.cloud.faults.strike('codes', request, response)) return
    const body = request.method === 'POST' ? await json(request) : {}
    const reply = this.reply(method, body as Record<string, string>)
    response.writeHead('error' in reply ? 400 : 200, { 'content-type': 'application/json' })
    response.end(JSON.stringify(reply))
  }

  private reply(method: string, body: Record<string, string>): object {
    const { codes } = this.cloud
    switch (method) {
      case 'recaptchaConfig':
        return noQuestions
      case 'recaptchaParams':
        return { recaptchaSiteKey: 'local' }
      case 'accounts:sendVerificationCode': {
        const { phoneNumber = '' } = body
        if (!/^\+\d{6,15}$/.test(phoneNumber)) return refusal('INVALID_PHONE_NUMBER')
        return { sessionInfo: codes.send(phoneNumber, 'phone verification') }
      }
      case 'accounts:signInWithPhoneNumber': {
        const phoneNumber = codes.take(body.sessionInfo ?? '', body.code ?? '')
        return phoneNumber ? signIn(phoneNumber) : refusal('INVALID_CODE')
      }
      case 'accounts:lookup': {
        const phoneNumber = phoneNumberIn(body.idToken ?? '')
        return { users: [{ localId: phoneNumber, phoneNumber }] }
      }
      default:
        return refusal(`There is no method ${method}`)
    }
  }
}

const refusal = (message: string) => ({ error: { code: 400, message } })

const part = (value: object) => Buffer.from(JSON.stringify(value)).toString('base64url')

function signIn(phoneNumber: string) {
  const iat = Math.floor(Date.now() / 1000)
  const claims = { sub: phoneNumber, phone_number: phoneNumber, iat, exp: iat + HOUR }
  const idToken = `${part({ alg: 'none', typ: 'JWT' })}.${part(claims)}.`
  return { idToken, refreshToken: 'local', expiresIn: `${HOUR}`, localId: phoneNumber, phoneNumber }
}

function phoneNumberIn(idToken: string): string {
  const claims = Buffer.from(idToken.split('.')[1] ?? '', 'base64url').toString()
  return (JSON.parse(claims) as { phone_number: string }).phone_number
}
