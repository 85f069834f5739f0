import { writeProfile } from '../../family/documents'
import { keepFile } from '../keepFile'
import { refuse } from '../Refusal'
import type { Routes } from '../Routes'
import { adultRecord } from './signIn'

export const profile: Routes = {
  /**
   * The app sends both its profile form and its push token here. Fields that are missing stay as they
   * are.
   */
  'PUT /api/user/': async ({ user, body, files, cloud }) => {
    if (user.kind !== 'adult') throw refuse('This account belongs to a child')
    user.fullname = body.text('fullname', user.fullname)
    user.email = body.text('email', user.email)
    user.about = body.text('about', user.about)
    user.notificationToken = body.text('notificationToken', user.notificationToken)
    if (files.img) user.avatar = await keepFile(cloud, files.img)
    writeProfile(cloud.documents, user)
    return { token: user.token, data: adultRecord(user) }
  },
}
