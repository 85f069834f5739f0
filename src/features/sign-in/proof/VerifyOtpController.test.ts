import { afterEach, beforeEach, expect, onTestFinished, test, vi } from 'vitest'
import type { Navigator } from '@/app/Navigator'
import { find, lend, provide } from '@/core/registry'
import { provideAccount } from '@/features/account/feature'
import { signedInApp } from '@/platform/http/testing/signedInApp'
import type { PhoneVerification } from '@/platform/phone-verification/PhoneVerification'
import type { OtpModel } from '@/platform/settings/OtpModel'
import type { UserModel } from '@/platform/settings/UserModel'
import type { RemoteConfig } from '@/platform/telemetry/RemoteConfig'
import { ToastUtils } from '@/ui/dialogs/ToastUtils'
import type { LocalCloud } from '../../../../local-cloud/LocalCloud'
import { ParentEmailController } from './ParentEmailController'
import type { VerifyOtpArguments } from './VerifyOtpArguments'
import { VerifyOtpController } from './VerifyOtpController'

const isSure = vi.hoisted(() => vi.fn<() => Promise<boolean>>())
vi.mock('@/ui/dialogs/DualButtonDialog', () => ({ showDualButtonDialog: isSure }))

const sendCode = vi.hoisted(() => vi.fn<PhoneVerification['sendCode']>())
vi.mock('@/platform/phone-verification/PhoneVerification', async (importOriginal) => ({
  ...(await importOriginal<object>()),
  phoneVerification: async () => ({ sendCode }),
}))

let cloud: LocalCloud
const backFrom = vi.fn<() => Promise<void>>(async () => {})
const backTo = vi.fn<() => Promise<void>>(async () => {})
const sent = () => cloud.journal.entries('codes')

beforeEach(async () => {
  vi.useFakeTimers({ toFake: ['Date'] })
  vi.spyOn(ToastUtils, 'showToastSuccess').mockReturnValue()
  vi.spyOn(ToastUtils, 'showToastAlert').mockReturnValue()
  ;({ cloud } = await signedInApp())
  const storage = find('LocalStorage')
  const setOtpModel = async (otpModel: OtpModel) => void Object.assign(storage, { otpModel })
  const setUserModel = async (userModel: UserModel) => void Object.assign(storage, { userModel })
  const writeUserEmail = async (userEmail: string) => void Object.assign(storage, { userEmail })
  Object.assign(storage, { setOtpModel, otpModel: { expiredDate: 0 } })
  Object.assign(storage, { setUserModel, writeUserEmail })
  provide('RemoteConfig', () => ({ getBool: () => true }) as unknown as RemoteConfig)
  provide('Navigator', () => ({ backFrom, backTo }) as unknown as Navigator)
  provideAccount()
})

afterEach(() => void vi.clearAllMocks())

async function open(to: Partial<VerifyOtpArguments>): Promise<VerifyOtpController> {
  const page = new VerifyOtpController({ isPhone: true, isDelete: false, phoneCode: '+1', ...to })
  page.onReady()
  await vi.waitFor(() => expect(page.countdown).toBeGreaterThan(0))
  page.onClose()
  return page
}

test('after reopening the page, a code can only be requested again after a minute, except for another address', async () => {
  const phone = { phoneNumber: '5550100' }
  expect(await open(phone)).toMatchObject({ countdown: 60, canResend: false })
  vi.setSystemTime(Date.now() + 20_000)
  expect((await open(phone)).countdown).toBe(40)
  expect(sent()).toHaveLength(1)

  expect((await open({ phoneNumber: '5550101' })).countdown).toBe(60)
  const mail = { isPhone: false, email: 'anna@home.example' }
  await open(mail)
  await open(mail)
  expect(sent().map(({ to }) => to)).toEqual(['+15550100', '+15550101', 'anna@home.example'])

  // If no code arrives, the user can request one in another way.
  await open({ ...phone, mode: 3 })
  await open({ ...phone, mode: 3 })
  await open({ ...phone, mode: 1 })
  expect(sent().map(({ by }) => by)).toEqual(['SMS', 'SMS', 'e-mail', 'WhatsApp', 'SMS'])

  // The phone's clock was set back.
  vi.setSystemTime(Date.now() - 3_600_000)
  await open(mail)
  expect(sent()).toHaveLength(6)
})

test("the page closes only after the right code, and then the next code needn't wait", async () => {
  const page = new VerifyOtpController({ isPhone: true, isDelete: false, phoneNumber: '+1555' })
  page.onReady()
  await vi.waitFor(() => expect(page.countdown).toBe(60))
  await page.onVerifyOtp('wrong')
  expect(ToastUtils.showToastAlert).toHaveBeenCalledOnce()
  expect(backFrom).not.toHaveBeenCalled()

  await page.onVerifyOtp(String(sent()[0]!.code))
  expect(backFrom).toHaveBeenCalledExactlyOnceWith('/verifyOtpPage', true)
  expect(find('LocalStorage').otpModel).toEqual({ expiredDate: 0 })
})

test('a message that the phone reads itself counts for the reopened page, or else needs a new code', async () => {
  provide('RemoteConfig', () => ({ getBool: () => false }) as unknown as RemoteConfig)
  let readMessage = () => {}
  sendCode.mockImplementation(async (_, onVerified) => {
    readMessage = onVerified
    return 'an-id'
  })
  const phone = { phoneNumber: '5550100' }
  await open(phone)
  const again = new VerifyOtpController({
    isPhone: true,
    isDelete: false,
    phoneCode: '+1',
    ...phone,
  })
  again.onReady()
  await vi.waitFor(() => expect(again.countdown).toBeGreaterThan(0))
  expect(sendCode).toHaveBeenCalledOnce()
  readMessage()
  await vi.waitFor(() => expect(backFrom).toHaveBeenCalledExactlyOnceWith('/verifyOtpPage', true))
  again.onClose()

  await open(phone)
  readMessage()
  await open(phone)
  expect(sendCode).toHaveBeenCalledTimes(3)
})

test('a verified e-mail address is used for the next codes, and preset in the form', async () => {
  Object.assign(find('LocalStorage'), { userEmail: 'anna@old.example' })
  const email = 'anna@new.example'
  const page = new VerifyOtpController({ isPhone: false, isDelete: false, email })
  page.onReady()
  await vi.waitFor(() => expect(page.countdown).toBe(60))
  await page.onVerifyOtp(String(sent()[0]!.code))
  expect(find('LocalStorage').userEmail).toBe(email)
  expect(new ParentEmailController().emailController.text).toBe(email)
  expect(find('LocalStorage').userModel).toMatchObject({ username: 'anna.berg', email })
})

test('an account is deleted only after the right code and a confirmation, and a failure can be retried', async () => {
  const deleteAccount = vi.fn<() => Promise<boolean>>()
  const deletion = { deleteAccount, deleteChildAccount: deleteAccount }
  onTestFinished(lend('DeleteAccountController', deletion))
  const prove = async () => {
    const page = new VerifyOtpController({ isPhone: true, isDelete: true, phoneNumber: '+1555' })
    page.onReady()
    await vi.waitFor(() => expect(page.countdown).toBe(60))
    await page.onVerifyOtp(String(sent().at(-1)!.code))
  }
  isSure.mockResolvedValueOnce(false)
  await prove()
  expect(backTo).toHaveBeenCalledExactlyOnceWith('/manageAccountPage')
  expect(deleteAccount).not.toHaveBeenCalled()

  isSure.mockResolvedValue(true)
  deleteAccount.mockResolvedValueOnce(false).mockResolvedValueOnce(true)
  await prove()
  expect(deleteAccount).toHaveBeenCalledTimes(2)
  expect(backFrom).not.toHaveBeenCalled()
})
