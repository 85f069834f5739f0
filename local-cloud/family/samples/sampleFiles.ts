import { readdirSync, readFileSync } from 'node:fs'
import type { FileStorage } from '../../file-storage/FileStorage'
import { animatedEmoji } from '../drawings/animatedEmoji'
import { emojiPictures } from '../drawings/emoji'

const pictures = new URL('pictures/', import.meta.url)
const types: Record<string, string> = { jpg: 'image/jpeg', mp4: 'video/mp4', m4a: 'audio/mp4' }

/** Puts the family's pictures, videos and voice clips, and every emoji, into the file storage. */
export function putSampleFiles(files: FileStorage): void {
  for (const name of readdirSync(pictures)) {
    const contentType = types[name.split('.').at(-1) ?? '']
    // The app recognises a voice clip by this folder.
    const folder = name.endsWith('.m4a') ? 'samples/voice' : 'samples'
    files.put(`${folder}/${name}`, readFileSync(new URL(name, pictures)), { contentType })
  }
  for (const [set, drawings] of Object.entries(emojiPictures)) {
    drawings.forEach((drawing, index) =>
      files.put(`emoji/${set}${index + 1}.svg`, Buffer.from(drawing), {
        contentType: 'image/svg+xml',
      }),
    )
  }
  animatedEmoji.forEach((file, index) =>
    files.put(`emoji/A${index + 1}.lottie`, file, { contentType: 'application/zip' }),
  )
}
