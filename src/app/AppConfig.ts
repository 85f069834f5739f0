import { environment } from '@/platform/environment'

/** The servers of this build, which always runs in production. */
export const AppConfig = {
  get baseUrl(): string {
    return environment('PROD_BASE_URL')
  },
}
