import { mkdtempSync, rmSync, writeFileSync } from 'node:fs'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import type { Locator } from 'playwright-core'
import { onTestFinished } from 'vitest'
import type { Adult } from '../../local-cloud/family/people/Adult'
import type { Child } from '../../local-cloud/family/people/Child'
import type { LocalCloud } from '../../local-cloud/LocalCloud'
import { Phone } from '../phone/Phone'

/** Opens a phone. `hold` holds a picture in front of its camera. */
export async function openPhoneWithFilm(cloud: LocalCloud, owner?: Adult | Child) {
  const folder = mkdtempSync(join(tmpdir(), 'film-'))
  onTestFinished(() => rmSync(folder, { recursive: true }))
  const film = join(folder, 'film.mjpeg')
  const phone = await Phone.open(cloud, { owner, film })
  return { phone, hold: (picture: Buffer) => writeFileSync(film, picture) }
}

/** Photographs a code with a small margin. The fake camera needs an even width and height. */
export async function photograph(code: Locator): Promise<Buffer> {
  const { x, y, width } = (await code.boundingBox())!
  const size = 2 * Math.ceil(width / 2) + 24
  const clip = { x: x - 12, y: y - 12, width: size, height: size }
  return code.page().screenshot({ type: 'jpeg', clip })
}

/** Photographs the QR code of an unlinked device in the local cloud. */
export async function photographBox(
  { page }: Phone,
  cloud: LocalCloud,
  name: string,
): Promise<Buffer> {
  const shelf = await page.context().newPage()
  await shelf.goto(`${cloud.url}/boxes`)
  const code = shelf.locator('figure', { hasText: name }).locator('svg')
  await code.scrollIntoViewIfNeeded()
  const picture = await photograph(code)
  await shelf.close()
  return picture
}
