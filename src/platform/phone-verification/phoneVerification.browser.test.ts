import { expect, inject, test } from 'vitest'
import { setEnvironment } from '../environment'
import { isTooManyRequests, phoneVerification } from './PhoneVerification'

const cloudUrl = inject('cloudUrl')
const number = '+15550123'

async function lastCode(): Promise<string> {
  const journal = await fetch(`${cloudUrl}/control/journal?server=codes`)
  const sent = (await journal.json()) as { to: string; code: string }[]
  return sent.findLast(({ to }) => to === number)!.code
}

test('the cloud project accepts the right code once, without requests to other servers', async () => {
  setEnvironment(
    `CLOUD_PROJECT_ID=demo-quiro
     CLOUD_API_KEY=local
     CLOUD_LOCAL_HOST=${new URL(cloudUrl).host}`,
  )
  const { sendCode, checkCode } = await phoneVerification()
  const id = await sendCode(number, () => {})
  const code = await lastCode()
  await expect(checkCode(id, 'wrong', number)).rejects.toThrow('invalid-verification-code')
  await checkCode(id, code, number)
  await expect(checkCode(id, code, number)).rejects.toThrow('invalid-verification-code')

  const error = { code: 400, message: 'TOO_MANY_ATTEMPTS_TRY_LATER' }
  const fault = { on: 'codes', do: 'refuse', status: 400, times: 1, body: { error } }
  await fetch(`${cloudUrl}/control/faults`, { method: 'POST', body: JSON.stringify(fault) })
  const refused = await sendCode(number, () => {}).catch((reason: unknown) => reason)
  expect(isTooManyRequests(refused)).toBe(true)

  const hosts = performance.getEntriesByType('resource').map(({ name }) => new URL(name).hostname)
  expect(hosts.filter((host) => !['localhost', '127.0.0.1'].includes(host))).toEqual([])
})
