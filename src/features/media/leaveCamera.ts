import { find } from '@/core/registry'

/**
 * Leads back to where somebody wanted a picture or film, also from the editor. Whoever wanted to answer
 * a knock's picture is led to the chat; the phone's back button goes one step at a time.
 */
export async function leaveCamera(): Promise<void> {
  const pages = find('Navigator')
  await Promise.all([
    pages.backFrom('/videoEditorPage'),
    pages.backFrom('/AllinOneCameraGalleryImageVideoPicker'),
    pages.backFrom('/KnockMediaView'),
  ])
}
