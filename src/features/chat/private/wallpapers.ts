import { find } from '@/core/registry'
import { phoneBox } from '@/platform/boxes/HiveHelper'

const chatroomWallpaper = phoneBox<Blob>('chatroom_wallpaper')

/**
 * The wallpaper of each chat. It is kept after signing out, and other users of this phone don't see it.
 */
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

  /** Called when the account is deleted. */
  async erase(): Promise<void> {
    await (await find('HiveHelper').getBox(chatroomWallpaper)).deleteAll(keyOf(''))
  },
}

function keyOf(peerNo: string): string {
  return `${find('Session').fireStoreUserNo} ${peerNo}`
}
