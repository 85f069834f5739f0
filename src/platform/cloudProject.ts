import { environment } from './environment'

/** Which cloud project the official clients talk to. */
export interface CloudProject {
  projectId: string
  apiKey: string
  appId: string
  storageBucket: string
  /** Host and port of the local cloud; empty for the real one. */
  localHost: string
}

export const cloudProject = (): CloudProject => ({
  projectId: environment('CLOUD_PROJECT_ID'),
  apiKey: environment('CLOUD_API_KEY'),
  appId: environment('CLOUD_APP_ID'),
  storageBucket: environment('CLOUD_STORAGE_BUCKET'),
  localHost: environment('CLOUD_LOCAL_HOST'),
})
