import { expect } from 'vitest'
import type { LocalCloud } from '../../local-cloud/LocalCloud'
import type { Phone } from '../phone/Phone'

/** Shares files from the local cloud's page that stands in for another app. */
export async function share(
  phone: Phone,
  cloud: LocalCloud,
  files: [name: string, type: string, Buffer][],
) {
  const other = await phone.page.context().newPage()
  const button = other.getByRole('button', { name: 'Anna Berg' })
  await expect
    .poll(async () => {
      await other.goto(`${cloud.url}/sharing`)
      return button.count()
    })
    .toBe(1)
  const payload = files.map(([name, mimeType, buffer]) => ({ name, mimeType, buffer }))
  await other.getByLabel('Files').setInputFiles(payload)
  await button.click()
  await other.waitForLoadState()
  await other.close()
}
