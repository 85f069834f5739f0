/** The phone's settings file, by key. */
export const file = new Map<string, string>()

/** Replaces the plug-in that stores the settings. */
export const Preferences = {
  keys: async () => ({ keys: [...file.keys()] }),
  get: async ({ key }: { key: string }) => ({ value: file.get(key) ?? null }),
  set: async ({ key, value }: { key: string; value: string }) => void file.set(key, value),
  remove: async ({ key }: { key: string }) => void file.delete(key),
}
