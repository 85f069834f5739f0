const IMEI = /^\d{15}$/
const LABELLED_IMEI = /IMEI:\s*(?:\d\s*){15}/

export const isImei = (text: string): boolean => IMEI.test(text)

/** The last IMEI in the lines of a screenshot, or an empty text. */
export function imeiIn(lines: readonly string[]): string {
  const found = lines.map((line) =>
    isImei(line) ? line : (LABELLED_IMEI.exec(line)?.[0].replaceAll(/\D/g, '') ?? ''),
  )
  return found.findLast(Boolean) ?? ''
}
