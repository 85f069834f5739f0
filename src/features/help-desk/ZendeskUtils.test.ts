import { decodeJwt, decodeProtectedHeader } from 'jose'
import { beforeEach, expect, test } from 'vitest'
import { accountScope } from '@/core/accountScope'
import { find, provide } from '@/core/registry'
import { documentsIn } from '@/platform/documents/testing/documentsIn'
import { setEnvironment } from '@/platform/environment'
import { signedInApp } from '@/platform/http/testing/signedInApp'
import { Logger } from '@/platform/log/Logger'
import type { LocalCloud } from '../../../local-cloud/LocalCloud'
import { provideHelpDesk } from './feature'
import { JwtUtils } from './JwtUtils'
import { ZendeskUtils } from './ZendeskUtils'

const settings = ['prod', 'prod', 'settings', 'zendesk']
let cloud: LocalCloud
let log: string

beforeEach(async () => {
  ;({ cloud } = await signedInApp())
  log = ''
  setEnvironment(`HELP_DESK_URL=${cloud.url}/help-desk`)
  provide('Documents', () => documentsIn(cloud))
  provide('Logger', () => new Logger((_, lines) => (log += lines.join('\n'))))
  provideHelpDesk()
})

const calls = () => cloud.journal.entries('outside').map(({ call }) => call)

test('the help desk knows the user by a token that only the right key makes', async () => {
  await ZendeskUtils.login()
  expect(find('ZendeskController').unreadCount).toBe(1)
  expect(log).toContain('successfully logged in')
  expect(log).not.toContain(cloud.documents.get(settings)!.secret)

  await accountScope.close()
  expect(find('HelpDeskLine').isSignedIn).toBe(false)
  expect(calls()).toEqual(['POST session', 'GET unread', 'DELETE session'])
})

test.each([
  ['without a key', {}, []],
  ['with a wrong key', { secret: 'made up' }, ['POST session']],
])('%s nobody is signed in', async (_, document, expected) => {
  const answer = { id: 'zendesk', data: document, isFromServer: true, hasPendingWrites: false }
  provide('Documents', () => Object.assign(documentsIn(cloud), { read: async () => answer }))
  await ZendeskUtils.login()
  expect(find('HelpDeskLine').isSignedIn).toBe(false)
  expect(calls()).toEqual(expected)
})

test('the token carries its claims, the time of signing and the key it was signed with', async () => {
  const claims = { scope: 'user', external_id: '12', name: 'Anna Berg' }
  const token = await JwtUtils.generateAccessToken({ kid: null }, claims, 'secret')
  expect(JSON.stringify(decodeProtectedHeader(token))).toBe(
    '{"kid":null,"alg":"HS256","typ":"JWT"}',
  )
  const { iat, ...rest } = decodeJwt(token)
  expect(rest).toEqual(claims)
  expect(Math.abs(iat! - Date.now() / 1000)).toBeLessThan(2)
})
