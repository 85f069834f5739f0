import { provideForAccount } from '@/core/provideForAccount'
import { provide } from '@/core/registry'
import { HelpDeskLine } from './HelpDeskLine'
import { ZendeskController } from './ZendeskController'

declare module '@/core/registry' {
  interface Registered {
    HelpDeskLine: HelpDeskLine
  }
}

export function provideHelpDesk(): void {
  provide('HelpDeskLine', () => new HelpDeskLine())
  provideForAccount('ZendeskController', () => new ZendeskController())
}
