import { builtInLanguages } from '@/core/texts/languageCodes'
import type { Table } from '@/core/texts/translations'

type Row = Record<string, unknown>

/** The asset calls three languages otherwise than the tables in which their texts are looked for. */
const tableNames: Record<string, string> = { zhcn: 'zh-cn', tc: 'zh', vn: 'vi' }

/** The app's own texts, in the languages that it has any in. */
export async function loadTranslationAsset(): Promise<Record<string, Table>> {
  const address = new URL('assets/translations/translation.json', document.baseURI)
  const rows = (await (await fetch(address)).json()) as Row[]
  const tables = builtInLanguages.map(({ locale }): [string, Table] => [
    tableNames[locale] ?? locale,
    Object.fromEntries(
      rows.flatMap((row) => (locale in row ? [[String(row.key), String(row[locale])]] : [])),
    ),
  ])
  return Object.fromEntries(tables.filter(([, table]) => Object.keys(table).length > 0))
}
