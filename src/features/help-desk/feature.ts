import { provideForAccount } from '@/core/provideForAccount'
import { provide } from '@/core/registry'
import { HelpDeskClient } from './HelpDeskClient'
import { ZendeskController } from './ZendeskController'

declare module '@/core/registry' {
  interface Registered {
    HelpDeskClient: HelpDeskClient
  }
}

export function provideHelpDesk(): void {
  provide('HelpDeskClient', () => new HelpDeskClient())
  provideForAccount('ZendeskController', () => new ZendeskController())
}
