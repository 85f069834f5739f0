import { decodeJwt, decodeProtectedHeader } from 'jose'
import { expect, test } from 'vitest'
import { provide } from '@/core/registry'
import { documentsIn } from '@/platform/documents/testing/documentsIn'
import { setEnvironment } from '@/platform/environment'
import { signedInApp } from '@/platform/http/testing/signedInApp'
import { Logger } from '@/platform/log/Logger'
import { HelpDeskClient } from './HelpDeskClient'
import { helpDeskAddress } from './helpDeskAddress'
import { JwtUtils } from './JwtUtils'
import { ZendeskUtils } from './ZendeskUtils'

test.each([
  ['is signed by the key in the settings', { kid: 'desk-1', secret: 'made up' }, 1],
  ['is not made without that key', { kid: 'desk-1' }, 0],
])('the token %s, and the key is not logged', async (_, data, count) => {
  const { cloud } = await signedInApp()
  const tokens: string[] = []
  let log = ''
  const document = { id: 'zendesk', data, isFromServer: true, hasPendingWrites: false }
  provide('Documents', () => Object.assign(documentsIn(cloud), { read: async () => document }))
  provide('Logger', () => new Logger((_level, lines) => (log += lines.join('\n'))))
  provide('HelpDeskClient', () =>
    Object.assign(new HelpDeskClient(), {
      signIn: async (token: string) => void tokens.push(token),
    }),
  )
  await ZendeskUtils.login()
  expect(tokens.map((token) => decodeProtectedHeader(token).kid)).toEqual(
    Array(count).fill('desk-1'),
  )
  expect(log).not.toContain('made up')
  for (const token of tokens) expect(log).not.toContain(token)
})

test('the token has the claims, the time of signing and the id of its key', async () => {
  const claims = { scope: 'user', external_id: '12', name: 'Anna Berg' }
  const token = await JwtUtils.generateAccessToken({ kid: null }, claims, 'secret')
  expect(JSON.stringify(decodeProtectedHeader(token))).toBe(
    '{"kid":null,"alg":"HS256","typ":"JWT"}',
  )
  const { iat, ...rest } = decodeJwt(token)
  expect(rest).toEqual(claims)
  expect(Math.abs(iat! - Date.now() / 1000)).toBeLessThan(2)
})

test.each([
  ['CLOUD_LOCAL_HOST=127.0.0.1:8400', 'http://127.0.0.1:8400/help-desk/page'],
  ['CLOUD_LOCAL_HOST=\nHELP_DESK_PAGE_URL=https://help.example.com', 'https://help.example.com'],
  ['CLOUD_LOCAL_HOST=', ''],
])('with %j the URL of the help desk is %s', (settings, page) => {
  setEnvironment(settings)
  expect(helpDeskAddress()).toBe(page)
})
