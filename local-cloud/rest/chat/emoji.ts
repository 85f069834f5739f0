import { animatedEmoji } from '../../family/drawings/animatedEmoji'
import { emojiPictures } from '../../family/drawings/emoji'
import { accountOf } from '../accounts'
import { mediaAddress } from '../mediaAddress'
import { refuse } from '../Refusal'
import type { Routes } from '../Routes'

/** No two sets use the same id. */
const sets = {
  N: { firstId: 1, size: emojiPictures.N.length, ending: 'svg', name: 'normal_emoji' },
  R: { firstId: 101, size: emojiPictures.R.length, ending: 'svg', name: 'reaction' },
  A: { firstId: 201, size: animatedEmoji.length, ending: 'lottie', name: 'animated_emoji' },
}

export const emoji: Routes = {
  'GET /api/etc/emojiasset': ({ user, query, cloud }) => {
    const type = query.text('emojitype') as keyof typeof sets
    const set = sets[type]
    if (!set) throw refuse('Unknown set')
    const counters = cloud.family.emojiCounters.get(user.username)
    return {
      usertoken: user.token,
      emoji: Array.from({ length: set.size }, (_, index) => {
        const id = set.firstId + index
        const isLocked = type === 'A' && index === set.size - 1
        return {
          counter: counters?.get(id) ?? 0,
          id,
          isactive: true,
          islocked: isLocked,
          seq: index + 1,
          soundurl: '',
          type,
          url: mediaAddress(cloud, `emoji/${type}${index + 1}.${set.ending}`),
          key: `${set.name}_${index + 1}`,
          thumbnail: type === 'A' ? mediaAddress(cloud, `emoji/A${index + 1}.svg`) : '',
          unlockmessage: isLocked ? 'Add a friend to unlock it' : '',
        }
      }),
    }
  },

  'POST /api/etc/emoji': ({ body, cloud: { family } }) => {
    const { username } = accountOf(family, body.text('usertoken'))
    const counters = family.emojiCounters.get(username) ?? new Map<number, number>()
    for (const { id, counter } of body.values.emoji as { id: number; counter?: number }[])
      counters.set(id, counter ?? 0)
    family.emojiCounters.set(username, counters)
  },
}
