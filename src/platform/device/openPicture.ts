import { refuseHuge } from '../media-cache/fitInto'

/**
 * Reads a picture, as far as it is needed: a huge photo that is drawn small takes little memory so,
 * where a bitmap of it would be more than a phone can hold. Fails when it is no picture, or one that
 * fills the memory all the same.
 */
export async function openPicture(file: Blob): Promise<HTMLImageElement> {
  const picture = new Image()
  const address = URL.createObjectURL(file)
  try {
    await new Promise((resolve, reject) => {
      picture.onload = resolve
      picture.onerror = () => reject(new Error('This picture cannot be read.'))
      picture.src = address
    })
    // Only a JPEG can be unpacked to a smaller size.
    if (!(await isJpeg(file))) refuseHuge(picture.naturalWidth, picture.naturalHeight)
    return picture
  } finally {
    URL.revokeObjectURL(address)
  }
}

/** By its first bytes, since another app may call anything one. */
async function isJpeg(file: Blob): Promise<boolean> {
  const [first, second] = new Uint8Array(await file.slice(0, 2).arrayBuffer())
  return first === 0xff && second === 0xd8
}
