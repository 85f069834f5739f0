/**
 * Reads a picture, as far as it is needed: a huge one that is drawn small takes little memory so,
 * where a bitmap of it would be more than a phone can hold. Fails when it is no picture.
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
    return picture
  } finally {
    URL.revokeObjectURL(address)
  }
}
