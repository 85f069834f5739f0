import { openPicture } from '@/platform/device/openPicture'
import { placeIn, type LayoutCellFormat } from './LayoutCellFormat'

const SIDE = 1080

/** The gap between two pictures, for a collage with sides of 1. */
export const GAP = 2 / 390

/** Draws several pictures into one square, each cropped to its cell. */
export async function drawCollage(
  pictures: readonly File[],
  formats: readonly LayoutCellFormat[],
): Promise<Blob> {
  const canvas = new OffscreenCanvas(SIDE, SIDE)
  const context = canvas.getContext('2d')!
  context.fillStyle = '#ffffff'
  context.fillRect(0, 0, SIDE, SIDE)
  for (const [index, format] of formats.entries()) {
    const picture = await openPicture(pictures[index]!)
    const { naturalWidth, naturalHeight } = picture
    const { x, y, width, height } = placeIn(SIDE, GAP * SIDE, format)
    const scale = Math.min(naturalWidth / width, naturalHeight / height)
    const [seenWidth, seenHeight] = [width * scale, height * scale]
    const left = (naturalWidth - seenWidth) / 2
    const top = (naturalHeight - seenHeight) / 2
    context.drawImage(picture, left, top, seenWidth, seenHeight, x, y, width, height)
  }
  return canvas.convertToBlob({ type: 'image/jpeg', quality: 0.9 })
}
