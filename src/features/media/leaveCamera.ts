import { find } from '@/core/registry'

/**
 * Closes the camera and the pages above it. From the reply to a knock it also closes the knock, so that
 * the chat is shown. The phone's back button closes one page at a time.
 */
export async function leaveCamera(): Promise<void> {
  const pages = find('Navigator')
  await Promise.all([
    pages.backFrom('/videoEditorPage'),
    pages.backFrom('/AllinOneCameraGalleryImageVideoPicker'),
    pages.backFrom('/KnockMediaView'),
  ])
}
