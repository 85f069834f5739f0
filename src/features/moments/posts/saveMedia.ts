import { t } from '@/core/texts/translations'
import { save } from '@/features/media/saving/saveMedia'
import { ToastUtils } from '@/ui/dialogs/ToastUtils'
import { addressesOf } from '../card/addressesOf'
import { kindOf } from '../card/kindOf'
import type { QuiroMomentsModel } from '../records/QuiroMomentsModel'

/** Saves the pictures of a post to the phone's gallery. Videos can't be saved. */
export async function saveMedia(post: QuiroMomentsModel): Promise<void> {
  const pictures = picturesOf(post)
  if (pictures.length === 0) ToastUtils.showToastInfo(t('save_image_failed'))
  for (const [index, address] of pictures.entries()) {
    const ending = /\.png$/i.test(address) ? 'png' : 'jpg'
    const isSaved = await save(address, `${Date.now()}-${index + 1}.${ending}`)
    ToastUtils.showToastInfo(t(isSaved ? 'save_image_success' : 'save_image_failed'))
  }
}

function picturesOf(post: QuiroMomentsModel): string[] {
  const { postitem = [], collageimage = '' } = post
  switch (kindOf(post)) {
    case 'picture':
    case 'pictures':
      return addressesOf(postitem)
    case 'collage':
      return [collageimage]
    case 'video':
    case undefined:
      return []
  }
}
