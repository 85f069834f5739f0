import { find } from '@/core/registry'
import { getCameras } from '@/features/media/getCameras'
import type { NewPostArguments } from './NewPost'

/** Lets the user take or choose pictures or a video and share them. Works without an open feed. */
export async function openImagePicker(): Promise<void> {
  const cameras = await getCameras().catch(() => undefined)
  if (cameras?.length === 0) return
  find('Navigator').prepare('/addPostPage')
  const media = await find('Navigator').open('/AllinOneCameraGalleryImageVideoPicker', {
    multiImage: true,
  })
  if (media) await onMediaSelected(media)
}

/** Opens the composer for pictures or a video, and shares the result. */
export async function onMediaSelected(media: NewPostArguments): Promise<void> {
  const written = await find('Navigator').open('/addPostPage', media)
  if (written) await find('PostUploads').publish({ ...media, ...written })
}
