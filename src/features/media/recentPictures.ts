import { action, observable, runInAction } from 'mobx'
import { accountScope } from '@/core/accountScope'

const MOST = 10

/** What the user took or chose last; the phone's gallery itself is closed to a web app. */
export const recentPictures = observable.array<File>([], { deep: false })

accountScope.whenClosing(action(() => recentPictures.clear()))

/** One that is chosen again comes as a new file. */
export function rememberPicture(picture: File): void {
  const { name, lastModified } = picture
  const others = recentPictures.filter(
    (other) => other.name !== name || other.lastModified !== lastModified,
  )
  runInAction(() => recentPictures.replace([picture, ...others].slice(0, MOST)))
}
