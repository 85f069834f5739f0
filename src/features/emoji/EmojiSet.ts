import { find } from '@/core/registry'
import { wait } from '@/core/wait'
import type { Box, BoxDeclaration } from '@/platform/boxes/Box'
import type { ResponseEntity } from '@/platform/http/ResponseEntity'
import type { EmojiListModel } from './EmojiListModel'
import type { EmojiType } from './EmojiService'

type Entry = EmojiListModel | number

const VERSION = 'EMOJI_VERSION'
/** ms after which the keyboard opens without knowing the latest version. */
const PATIENCE = 1000

/** One of the server's sets of emoji, cached until the server has a newer version. */
export class EmojiSet {
  constructor(
    private readonly box: BoxDeclaration<Entry>,
    private readonly type: EmojiType,
    private readonly isGood: (entity: ResponseEntity<unknown>) => boolean,
  ) {}

  /** Resolves to the cached set if it is up to date or can't be refreshed. */
  async load({ forceRefresh = false } = {}): Promise<EmojiListModel | undefined> {
    const box = await find('HiveHelper').getBox(this.box)
    const stored = box.get(this.box.name)
    const known = typeof stored === 'object' ? stored : undefined
    const latest = await latestVersion()
    const isOld = versionOf(box) < latest
    if (known && !isOld && !forceRefresh) return known

    const entity = await find('EmojiService').getEmojiAsset(this.type)
    if (!this.isGood(entity) || !entity.data?.emoji?.length) return known
    await box.put(this.box.name, entity.data)
    if (latest >= 0) await box.put(VERSION, latest)
    return entity.data
  }
}

function versionOf(box: Box<Entry>): number {
  const version = box.get(VERSION)
  return typeof version === 'number' ? version : 0
}

/** -1 if unknown. Usually the app has asked for it at its start. */
async function latestVersion(): Promise<number> {
  const releases = find('AppVersionService')
  if (!releases.latestAppVersion)
    await Promise.race([releases.getLatestAppVersion(), wait(PATIENCE)])
  return releases.latestAppVersion?.emojiVersion ?? -1
}
