import { provideForAccount } from '@/core/provideForAccount'
import { provide } from '@/core/registry'
import { HelpDeskLine } from './HelpDeskLine'
import { ZendeskController } from './ZendeskController'
import { ZendeskUtils } from './ZendeskUtils'

declare module '@/core/registry' {
  interface Registered {
    HelpDeskLine: HelpDeskLine
    ZendeskUtils: typeof ZendeskUtils
  }
}

export function provideHelpDesk(): void {
  provide('HelpDeskLine', () => new HelpDeskLine())
  provideForAccount('ZendeskController', () => new ZendeskController())
  provide('ZendeskUtils', () => ZendeskUtils)
}
