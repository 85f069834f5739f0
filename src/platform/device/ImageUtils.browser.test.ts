import { expect, test } from 'vitest'
import { fromBase64 } from '@/core/base64'
import { drawQuarters, readQuarters } from '../testing/quarters'
import { withNotes } from '../testing/withNotes'
import { ImageUtils } from './ImageUtils'

async function picture(name: string, width: number, height: number): Promise<File> {
  const canvas = new OffscreenCanvas(width, height)
  canvas.getContext('2d')
  return new File([await canvas.convertToBlob({ type: 'image/png' })], name)
}

test.each([
  [4000, 3000, 1333, 1000],
  [1500, 6000, 1000, 4000],
  [3000, 900, 3000, 900],
  [800, 600, 800, 600],
])('a picture of %d × %d is sent as %d × %d', async (width, height, smallWidth, smallHeight) => {
  const small = await ImageUtils.compressImage(await picture('a.png', width, height))
  expect(small).toMatchObject({ name: 'a.png_compressed.png', type: 'image/jpeg' })
  const bitmap = await createImageBitmap(small)
  expect(bitmap).toMatchObject({ width: smallWidth, height: smallHeight })

  const canvas = new OffscreenCanvas(1, 1)
  const context = canvas.getContext('2d')!
  context.drawImage(bitmap, 0, 0)
  // Transparent parts become white.
  expect([...context.getImageData(0, 0, 1, 1).data]).toEqual([255, 255, 255, 255])
})

test('a picture with an unusual ending gets one by which the feed recognises it', async () => {
  const small = await ImageUtils.compressImage(await picture('a.jfif', 1, 1))
  expect(small.name).toBe('a.jfif_compressed.jpg')
})

test.each([
  ['its real type', 'image/gif'],
  // A JPEG may be larger, and the type that another app gives can be wrong.
  ['a wrong type', 'image/jpeg'],
])('a small file that would fill the memory is refused, with %s', async (_, type) => {
  const gif = fromBase64('R0lGODlhAQABAIAAAAAAAP///yH5BAEAAAAALAAAAAABAAEAAAIBRAA7')
  new Uint16Array(gif.buffer, 6, 2).fill(16_000)
  const picture = new File([gif], 'a.gif', { type })
  await expect(ImageUtils.compressImage(picture)).rejects.toThrow('16000 × 16000')
})

test('a picture with a rotation in its metadata is sent upright, without metadata', async () => {
  const notes = withNotes(new Uint8Array(await drawQuarters()))
  const small = await ImageUtils.compressImage(new File([notes], 'a.jpg'))
  expect(await readQuarters(URL.createObjectURL(small))).toBe('200 × 400: blue red white green')
  expect(await small.text()).not.toContain('Exif')
})
