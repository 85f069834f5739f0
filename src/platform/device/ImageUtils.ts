import { openPicture } from './openPicture'

const SMALLEST = 1000

export type PictureSource = 'camera' | 'gallery'

/** Takes pictures and chooses them, and makes them small enough to send. */
export const ImageUtils = {
  /** Nothing when the user took none. */
  async pickImage(source: PictureSource): Promise<File | undefined> {
    const [picture] = await ImageUtils.choose(source)
    return picture && ImageUtils.compressImage(picture)
  },

  /** The phone's own camera and gallery open for a file field too. */
  choose(source: PictureSource, { multiple = false, accept = 'image/*' } = {}): Promise<File[]> {
    return new Promise((resolve) => {
      const field = document.createElement('input')
      field.type = 'file'
      field.accept = accept
      field.multiple = multiple
      if (source === 'camera') field.capture = 'environment'
      field.onchange = () => resolve([...(field.files ?? [])])
      field.oncancel = () => resolve([])
      // After a tap that is long past, the browser opens nothing and says nothing either.
      if (navigator.userActivation.isActive) field.click()
      else resolve([])
    })
  },

  /** Upright, without the notes that cameras leave in a picture, and a JPEG whatever its name says. */
  async compressImage(picture: File, { quality = 0.6 } = {}): Promise<File> {
    const source = await openPicture(picture)
    const { naturalWidth: width, naturalHeight: height } = source
    const scale = Math.min(1, Math.max(SMALLEST / width, SMALLEST / height))
    const canvas = new OffscreenCanvas(Math.round(width * scale), Math.round(height * scale))
    const context = canvas.getContext('2d')!
    // What was transparent would turn black.
    context.fillStyle = '#ffffff'
    context.fillRect(0, 0, canvas.width, canvas.height)
    context.drawImage(source, 0, 0, canvas.width, canvas.height)
    const small = await canvas.convertToBlob({ type: 'image/jpeg', quality })
    const [ending = '.jpg'] = /\.\w+$/.exec(picture.name) ?? []
    return new File([small], `${picture.name}_compressed${ending}`, { type: small.type })
  },
}
