import { readFileSync } from 'node:fs'
import type { Page } from 'playwright-core'
import type { LocalCloud } from '../../local-cloud/LocalCloud'
import type { Phone } from '../phone/Phone'

const sample = (name: string) => ({
  name,
  mimeType: 'image/jpeg',
  buffer: readFileSync(`local-cloud/family/samples/pictures/${name}`),
})

/** Chooses pictures for a new post, from the feed to the composer. */
export async function choose(phone: Phone, names: string[]): Promise<void> {
  await phone.tap('New post')
  await chooseFromGallery(phone, names)
}

export async function chooseFromGallery(phone: Phone, names: string[]): Promise<void> {
  const choosing = phone.page.waitForEvent('filechooser')
  await phone.tap('Choose from gallery')
  await (await choosing).setFiles(names.map(sample))
  // A single picture opens the editor first.
  if (names.length === 1) await phone.tap('Use this picture')
}

export const write = (page: Page, text: string): Promise<void> =>
  page.getByPlaceholder('Write something').fill(text)

export const postsOf = ({ family }: LocalCloud, words: string) =>
  family.moments.posts.filter(({ content }) => content === words)
