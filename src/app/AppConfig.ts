import { environment } from '@/platform/environment'
import type { CloudProject } from '@/platform/documents/documentTypes'

/** Which servers this build talks to. It always runs in production. */
export const AppConfig = {
  get baseUrl(): string {
    return environment('PROD_BASE_URL')
  },

  get cloudProject(): CloudProject {
    return {
      projectId: environment('CLOUD_PROJECT_ID'),
      apiKey: environment('CLOUD_API_KEY'),
      appId: environment('CLOUD_APP_ID'),
      storageBucket: environment('CLOUD_STORAGE_BUCKET'),
      localHost: environment('CLOUD_LOCAL_HOST'),
    }
  },
}
