export interface Bounds {
  width: number
  height: number
}

/** Others may move or are drawn from lines, and lose that when they are made smaller. */
const SHRINKABLE = ['image/jpeg', 'image/png']

/** The picture, not larger than the bounds. */
export async function fitInto(picture: Blob, bounds: Bounds): Promise<Blob> {
  if (!SHRINKABLE.includes(picture.type)) return picture
  const bitmap = await createImageBitmap(picture)
  const scale = Math.min(bounds.width / bitmap.width, bounds.height / bitmap.height)
  if (scale >= 1) return picture
  const canvas = new OffscreenCanvas(
    Math.max(1, Math.round(bitmap.width * scale)),
    Math.max(1, Math.round(bitmap.height * scale)),
  )
  canvas.getContext('2d')!.drawImage(bitmap, 0, 0, canvas.width, canvas.height)
  bitmap.close()
  return canvas.convertToBlob({ type: picture.type, quality: 0.9 })
}
