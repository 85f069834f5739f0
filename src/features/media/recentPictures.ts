import { action, observable, runInAction } from 'mobx'
import { accountScope } from '@/core/accountScope'

const MOST = 10

/** The last pictures that the user took or chose. A web app can't read the phone's gallery. */
export const recentPictures = observable.array<File>([], { deep: false })

accountScope.whenClosing(action(() => recentPictures.clear()))

/** Compares by name and time, since a picture that is chosen again is a new file object. */
export function rememberPicture(picture: File): void {
  const { name, lastModified } = picture
  const others = recentPictures.filter(
    (other) => other.name !== name || other.lastModified !== lastModified,
  )
  runInAction(() => recentPictures.replace([picture, ...others].slice(0, MOST)))
}
