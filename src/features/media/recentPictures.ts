import { observable } from 'mobx'
import { accountScope } from '@/core/accountScope'

const MOST = 10

/** What the user took or chose last; the phone's gallery itself is closed to a web app. */
export const recentPictures = observable.array<File>([], { deep: false })

accountScope.whenClosing(() => recentPictures.clear())

export function rememberPicture(picture: File): void {
  recentPictures.remove(picture)
  recentPictures.replace([picture, ...recentPictures].slice(0, MOST))
}
