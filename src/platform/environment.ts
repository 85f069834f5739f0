/** The keys of the file ".env" that ships beside the app. `.env.example` says what each one means. */
export type EnvironmentKey =
  | 'PROD_BASE_URL'
  | 'DEV_BASE_URL'
  | 'MQTT_SERVER'
  | 'MQTT_PORT'
  | 'MQTT_PATH'
  | 'BROKER_USERNAME'
  | 'BROKER_PASSWORD'
  | 'AGORA_APP_ID'
  | 'CALLS_LOCAL_URL'
  | 'GIPHY_API_KEY'
  | 'GIF_SEARCH_URL'
  | 'CLOUD_PROJECT_ID'
  | 'CLOUD_API_KEY'
  | 'CLOUD_APP_ID'
  | 'CLOUD_STORAGE_BUCKET'
  | 'CLOUD_LOCAL_HOST'
  | 'PUSH_CHANNEL_URL'
  | 'SHARED_FILES_URL'
  | 'MAP_STYLE_URL'
  | 'MAP_TERRAIN_STYLE_URL'
  | 'MAPS_SEARCH_URL'
  | 'MEDIA_HOSTS'
  | 'PLACE_NAMES_URL'
  | 'COUNTRY_LOOKUP_URL'
  | 'LINKED_ACCOUNTS_URL'
  | 'NETWORK_TIME_URL'
  | 'REACHABILITY_URL'
  | 'HELP_DESK_URL'
  | 'HELP_DESK_PAGE_URL'
  | 'REMOTE_CONFIG_URL'
  | 'PRIVACY_POLICY_URL'
  | 'PRIVACY_POLICY_URL_JP'
  | 'WATCH_APP_URL'
  | 'PROD_SUB_CALL_BACK'
  | 'PROD_SING_PASS_URL'
  | 'PROD_SING_PASS_CALL_BACK_URL'
  | 'IOS_STORE_URL'
  | 'ANDROID_STORE_URL'
  | 'WHATSAPP_URL'
  | 'WEBSITE_URL'

let values = new Map<string, string>()

/** Reads the file once, before anything else starts. Throws if it is missing. */
export async function loadEnvironment(): Promise<void> {
  const response = await fetch(new URL('.env', document.baseURI))
  const text = response.ok ? await response.text() : ''
  if (!text.trim()) throw new Error('The file ".env" is missing or empty.')
  setEnvironment(text)
}

export function setEnvironment(text: string): void {
  values = parseEnvironment(text)
}

/** The value of a key, or an empty string if it is absent. */
export function environment(key: EnvironmentKey): string {
  return values.get(key) ?? ''
}

export function environmentValues(): string[] {
  return [...values.values()]
}

export function parseEnvironment(text: string): Map<string, string> {
  const lines = text
    .split(/\r?\n/)
    .map((line) => /^\s*([A-Z][A-Z0-9_]*)\s*=\s*(.*?)\s*$/.exec(line))
  return new Map(lines.flatMap((found) => (found ? [[found[1]!, found[2]!]] : [])))
}
