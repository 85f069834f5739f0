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
    if (file.type !== 'image/jpeg') refuseHuge(picture.naturalWidth, picture.naturalHeight)
    return picture
  } finally {
    URL.revokeObjectURL(address)
  }
}
