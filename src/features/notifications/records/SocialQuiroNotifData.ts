import { anyText, list } from '@/core/records/fields'
import { asAnyText } from '@/core/records/kinds'
import { record, type RecordOf } from '@/core/records/record'

const fields = {
  articleid: anyText('articleid'),
  images: list(asAnyText, 'images').leftOutWhenAbsent(),
  taggeravatar: anyText('taggeravatar'),
}

/** The post that a notification is about. */
export const SocialQuiroNotifData = record('SocialQuiroNotifData', fields)
export type SocialQuiroNotifData = RecordOf<typeof fields>
