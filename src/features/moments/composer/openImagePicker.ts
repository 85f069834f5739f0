import { find } from '@/core/registry'
import { getCameras } from '@/features/media/getCameras'
import type { NewPostArguments } from './NewPost'

/** Lets the user take pictures or a film, or choose pictures, and share them. Needs no open feed. */
export async function openImagePicker(): Promise<void> {
  const cameras = await getCameras().catch(() => undefined)
  if (cameras?.length === 0) return
  find('Navigator').prepare('/addPostPage')
  const media = await find('Navigator').open('/AllinOneCameraGalleryImageVideoPicker', {
    multiImage: true,
  })
  if (media) await onMediaSelected(media)
}

/** Asks what is to be said about pictures or a film and who may see them, and shares them. */
export async function onMediaSelected(media: NewPostArguments): Promise<void> {
  const written = await find('Navigator').open('/addPostPage', media)
  if (written) await find('PostUploads').publish({ ...media, ...written })
}
