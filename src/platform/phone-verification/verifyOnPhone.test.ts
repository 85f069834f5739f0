import { beforeEach, expect, test, vi } from 'vitest'
import { checkCode, sendCode } from './verifyOnPhone'

const listeners = new Map<string, (event: object) => void>()
const plugin = vi.hoisted(() => ({
  addListener: vi.fn<(name: string, tell: (event: object) => void) => Promise<void>>(),
  removeAllListeners: vi.fn<() => Promise<void>>(),
  signInWithPhoneNumber: vi.fn<() => Promise<void>>(),
  confirmVerificationCode: vi.fn<() => Promise<object>>(),
  signOut: vi.fn<() => Promise<void>>(),
}))
vi.mock('@capacitor-firebase/authentication', () => ({ FirebaseAuthentication: plugin }))

const tell = (name: string, event: object = {}) => listeners.get(name)!(event)

beforeEach(() => {
  vi.resetAllMocks()
  listeners.clear()
  plugin.addListener.mockImplementation(
    async (name, listener) => void listeners.set(name, listener),
  )
  plugin.signOut.mockRejectedValue(new Error("Facebook's keys are missing"))
})

test('a phone may verify the number by itself, with or without a text message', async () => {
  const onVerified = vi.fn<() => void>()
  const verified = { user: { phoneNumber: '+1555' } }
  plugin.signInWithPhoneNumber.mockImplementationOnce(async () =>
    tell('phoneCodeSent', { verificationId: 'one' }),
  )
  expect(await sendCode('+1555', onVerified)).toBe('one')
  expect(onVerified).not.toHaveBeenCalled()
  tell('phoneVerificationCompleted', verified)
  expect(onVerified).toHaveBeenCalledOnce()

  plugin.signInWithPhoneNumber.mockImplementationOnce(async () =>
    tell('phoneVerificationCompleted', verified),
  )
  expect(await sendCode('+1555', onVerified)).toBe('')
  expect(onVerified).toHaveBeenCalledTimes(2)
})

test('neither a late message to one number nor its code verifies the next one', async () => {
  const onVerified = vi.fn<() => void>()
  plugin.signInWithPhoneNumber.mockImplementation(async () =>
    tell('phoneCodeSent', { verificationId: 'one' }),
  )
  await sendCode('+4915100077', () => {})
  await sendCode('+4915100088', onVerified)
  const late = { user: { phoneNumber: '+4915100077' } }
  tell('phoneVerificationCompleted', late)
  expect(onVerified).not.toHaveBeenCalled()
  plugin.confirmVerificationCode.mockResolvedValue(late)
  await expect(checkCode('one', '123456', '+4915100088')).rejects.toThrow('another number')
})

test('a refusal and a wrong code reject, but a failing sign-out does not', async () => {
  plugin.signInWithPhoneNumber.mockImplementationOnce(async () =>
    tell('phoneVerificationFailed', { message: 'Unusual activity' }),
  )
  await expect(sendCode('+1555', () => {})).rejects.toThrow('Unusual activity')
  plugin.confirmVerificationCode.mockRejectedValueOnce(new Error('Wrong code'))
  await expect(checkCode('one', '000000', '+1555')).rejects.toThrow('Wrong code')
  plugin.confirmVerificationCode.mockResolvedValueOnce({ user: { phoneNumber: '+1555' } })
  await expect(checkCode('one', '123456', '+1555')).resolves.toBeUndefined()
})
