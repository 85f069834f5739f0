import { find } from '@/core/registry'
import { phoneBox } from '@/platform/boxes/HiveHelper'

const chatroomWallpaper = phoneBox<Blob>('chatroom_wallpaper')

/** The picture behind each chat. It stays after signing out, for its owner only. */
export const wallpapers = {
  async get(peerNo: string): Promise<Blob | undefined> {
    return (await find('HiveHelper').getBox(chatroomWallpaper)).get(keyOf(peerNo))
  },

  async set(peerNo: string, picture: Blob): Promise<void> {
    await (await find('HiveHelper').getBox(chatroomWallpaper)).put(keyOf(peerNo), picture)
  },

  async remove(peerNo: string): Promise<void> {
    await (await find('HiveHelper').getBox(chatroomWallpaper)).delete(keyOf(peerNo))
  },

  /** For an account that is deleted. */
  async erase(): Promise<void> {
    await (await find('HiveHelper').getBox(chatroomWallpaper)).deleteAll(keyOf(''))
  },
}

function keyOf(peerNo: string): string {
  return `${find('Session').fireStoreUserNo} ${peerNo}`
}
