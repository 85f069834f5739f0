import { refuseHuge } from '../media-cache/fitInto'

/**
 * Loads a picture as an element, not as a bitmap: a huge photo that is drawn small then takes little
 * memory. Rejects if the file is no picture, or would fill the memory all the same.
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
    // Only a JPEG can be decoded at a smaller size.
    if (!(await isJpeg(file))) refuseHuge(picture.naturalWidth, picture.naturalHeight)
    return picture
  } finally {
    URL.revokeObjectURL(address)
  }
}

/** Looks at the first bytes, since the type that another app gives can be wrong. */
async function isJpeg(file: Blob): Promise<boolean> {
  const [first, second] = new Uint8Array(await file.slice(0, 2).arrayBuffer())
  return first === 0xff && second === 0xd8
}
