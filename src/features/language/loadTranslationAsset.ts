import type { Table } from '@/core/texts/translations'

type Row = Record<string, unknown>

/** Three languages have another name in the asset than in the text tables. */
const tableNames: Record<string, string> = { zhcn: 'zh-cn', tc: 'zh', vn: 'vi' }

/** Loads the texts that come with the app, for each language that has any. */
export async function loadTranslationAsset(): Promise<Record<string, Table>> {
  const address = new URL('assets/translations/translation.json', document.baseURI)
  const rows = (await (await fetch(address)).json()) as Row[]
  const tables: Record<string, Table> = {}
  for (const { key, ...texts } of rows)
    for (const [language, text] of Object.entries(texts)) {
      const table = (tables[tableNames[language] ?? language] ??= {})
      table[String(key)] = String(text)
    }
  return tables
}
