import { pictureGuide } from '@/ui/dialogs/PictureGuide'

/** Shows how to update the software in the watch's own menu. */
export const openWatchGuideDialogue = pictureGuide({
  title: 'how_to_upgrade',
  height: 150,
  steps: [
    { picture: 'WatchMenu0', text: 'navigate_to_settings' },
    { picture: 'WatchMenu1', text: 'choose_software_update' },
    { picture: 'WatchMenu2', text: 'check_for_update' },
    { picture: 'WatchMenu3', text: 'update_and_restart' },
  ],
})
