/** What the phone has in its settings file, by key. */
export const file = new Map<string, string>()

/** Stands in for the phone's own store of settings. */
export const Preferences = {
  keys: async () => ({ keys: [...file.keys()] }),
  get: async ({ key }: { key: string }) => ({ value: file.get(key) ?? null }),
  set: async ({ key, value }: { key: string; value: string }) => void file.set(key, value),
  remove: async ({ key }: { key: string }) => void file.delete(key),
}
