import { expect } from 'vitest'
import type { LocalCloud } from '../../../../local-cloud/LocalCloud'

/** Checks that the last request has sent only this `change` of the device. */
export function expectChangeOf(imei: string, change: object, { journal }: LocalCloud): void {
  const { method, path, body } = journal.entries('rest').at(-1)!
  const head = { langID: 'en', token: 'adult-anna.berg', imei, devicetype: 'WATCH' }
  expect({ method, path, body }).toEqual({
    method: 'PUT',
    path: '/api/device/',
    body: { ...head, ...change },
  })
}
