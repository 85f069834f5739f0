import { expect, test } from 'vitest'
import { accountScope } from '@/core/accountScope'
import { find, provide, type Registered } from '@/core/registry'
import { dialogStack, type DialogOptions } from './dialogStack'

const opened = (label: string, options?: DialogOptions) =>
  dialogStack.open(() => label, { label, ...options })
const labels = () => dialogStack.dialogs.filter(({ isOpen }) => isOpen).map(({ label }) => label)

test('a dialog closes with its page or account, unless it is meant to stay', async () => {
  const [home, editor] = [{}, {}]
  const navigator = { page: home }
  provide('Navigator', () => navigator as Registered['Navigator'])
  find('Navigator')
  const ofHome = opened('of home')
  navigator.page = editor
  const ofEditor = opened('of the editor')
  void opened('new release', { outlivesPage: true })
  void opened('signed out', { outlivesAccount: true })
  expect(labels()).toEqual(['of home', 'of the editor', 'new release', 'signed out'])

  dialogStack.endWithout([home])
  expect(await ofEditor).toBeUndefined()
  expect(labels()).toEqual(['of home', 'new release', 'signed out'])
  await accountScope.close()
  expect(await ofHome).toBeUndefined()
  expect(labels()).toEqual(['signed out'])
})
