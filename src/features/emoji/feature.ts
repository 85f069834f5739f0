import { provideForAccount } from '@/core/provideForAccount'
import { provide } from '@/core/registry'
import { EmojiService } from './EmojiService'
import { GeneralController } from './GeneralController'

export function provideEmoji(): void {
  provide('EmojiService', () => new EmojiService())
  provideForAccount('GeneralController', () => new GeneralController())
}
