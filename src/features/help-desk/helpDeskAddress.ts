import { environment } from '@/platform/environment'

/** The URL of the page that runs the help desk's client. Empty if there is no help desk. */
export function helpDeskAddress(): string {
  const localHost = environment('CLOUD_LOCAL_HOST')
  return environment('HELP_DESK_PAGE_URL') || (localHost && `http://${localHost}/help-desk/page`)
}
