import { provideForAccount } from '@/core/provideForAccount'
import { provide } from '@/core/registry'
import { EmojiService } from './EmojiService'
import { EmojiController } from './EmojiController'

export function provideEmoji(): void {
  provide('EmojiService', () => new EmojiService())
  provideForAccount('EmojiController', () => new EmojiController())
}
