import { builtInLanguages } from '@/core/texts/languageCodes'
import type { Table } from '@/core/texts/translations'

type Row = Record<string, unknown>

/** The texts that ship with the app, for a phone that has never reached the server. */
export async function loadTranslationAsset(): Promise<Record<string, Table>> {
  const address = new URL('assets/translations/translation.json', document.baseURI)
  const rows = (await (await fetch(address)).json()) as Row[]
  return Object.fromEntries(
    builtInLanguages.map(({ locale }) => [
      locale,
      Object.fromEntries(rows.map((row) => entry(row, locale))),
    ]),
  )
}

function entry(row: Row, locale: string): [string, string] {
  return locale in row ? [String(row.key), String(row[locale])] : ['', '']
}
