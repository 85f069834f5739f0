import { environment } from '@/platform/environment'

/** Which servers this build talks to. It always runs in production. */
export const AppConfig = {
  get baseUrl(): string {
    return environment('PROD_BASE_URL')
  },
}
