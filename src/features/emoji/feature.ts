import { provideForAccount } from '@/core/provideForAccount'
import { provide } from '@/core/registry'
import { EmojiConfettiUtil } from './EmojiConfettiUtil'
import { EmojiController } from './EmojiController'
import { EmojiService } from './EmojiService'
import { FlyEmojiUtil } from './FlyEmojiUtil'

export function provideEmoji(): void {
  provide('EmojiService', () => new EmojiService())
  provide('FlyEmojiUtil', () => new FlyEmojiUtil())
  provide('EmojiConfettiUtil', () => new EmojiConfettiUtil())
  provideForAccount('EmojiController', () => new EmojiController())
}
