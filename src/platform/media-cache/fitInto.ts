export interface Bounds {
  width: number
  height: number
}

/** Other types may be animated or vector graphics, which would be lost when scaled. */
const SHRINKABLE = ['image/jpeg', 'image/png']

/** A small file can contain a picture that fills the phone's memory: each pixel takes four bytes. */
const MOST_POINTS = 50_000_000

/**
 * Scales a picture down to as many pixels as the bounds contain, but keeps its shape. To fit a long
 * picture into the bounds would make it too narrow.
 */
export async function fitInto(picture: Blob, bounds: Bounds): Promise<Blob> {
  const address = URL.createObjectURL(picture)
  const { width, height } = await sizeAt(address).finally(() => URL.revokeObjectURL(address))
  if (!SHRINKABLE.includes(picture.type)) return picture
  if (width === 0) throw new Error("The picture can't be read.")
  const scale = Math.sqrt((bounds.width * bounds.height) / (width * height))
  if (scale >= 1) return picture
  const bitmap = await createImageBitmap(picture)
  const canvas = new OffscreenCanvas(
    Math.max(1, Math.round(width * scale)),
    Math.max(1, Math.round(height * scale)),
  )
  canvas.getContext('2d')!.drawImage(bitmap, 0, 0, canvas.width, canvas.height)
  bitmap.close()
  return canvas.convertToBlob({ type: picture.type, quality: 0.9 })
}

/**
 * Reads the size without decoding the picture, since browsers decode only what is drawn. The size is 0
 * if it is no picture. Rejects if it is too large to be shown.
 */
export async function sizeAt(address: string): Promise<Bounds> {
  const image = new Image()
  await new Promise((resolve) => {
    image.onload = image.onerror = resolve
    image.src = address
  })
  const { naturalWidth: width, naturalHeight: height } = image
  refuseHuge(width, height)
  return { width, height }
}

export function refuseHuge(width: number, height: number): void {
  if (width * height > MOST_POINTS)
    throw new Error(`A picture of ${width} × ${height} is too large.`)
}
