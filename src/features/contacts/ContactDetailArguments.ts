import type { Relatives } from './records/Relatives'

/** Whose page is opened, an adult's or a child's; without it, the user's own. */
export interface ContactDetailArguments {
  token: string
  isChildEdit: boolean
  /** Somebody who isn't among the contacts. */
  relatives?: Relatives
}

declare module '@/core/routes' {
  interface RouteArguments {
    '/contactDetailPage': ContactDetailArguments | undefined
    '/childDetailPage': ContactDetailArguments | undefined
  }
}
