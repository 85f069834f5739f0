import { expect, test, vi } from 'vitest'
import { RegisterAdultController } from './RegisterAdultController'

vi.mock('@/ui/dialogs/mayDiscard', () => ({ mayDiscard: async () => false }))

test('the sign-up form can be left without a question only while nothing was typed', async () => {
  const google = { accountId: '1', accountType: 'G', name: 'Ida', email: 'ida@example.com' }
  const form = new RegisterAdultController({ ...google, country: 'Germany', phone: '+4915100077' })
  expect(await form.mayLeave()).toBe(true)
  form.nameController.change('Ida Holm')
  expect(await form.mayLeave()).toBe(false)
})
