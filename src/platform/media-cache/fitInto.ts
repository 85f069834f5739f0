export interface Bounds {
  width: number
  height: number
}

/** Others may move or are drawn from lines, and lose that when they are made smaller. */
const SHRINKABLE = ['image/jpeg', 'image/png']

/** A small file can hold a picture that fills the phone's memory: each point takes four bytes. */
const MOST_POINTS = 50_000_000

/**
 * The picture, with no more points than the bounds have room for. Their shape is free: a long one would
 * lose its width otherwise.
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
 * Read from the head of the file: no browser unpacks a picture that isn't drawn. 0 for no picture;
 * fails for one that nobody should draw.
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
