/** Maps the server's language keys to our text tables. */
export const localeMapping: Record<string, string> = {
  id: 'id',
  en: 'en',
  zh: 'zh',
  'zh-cn': 'zh-cn',
  jp: 'jp',
  kr: 'ko',
  es: 'es',
  fr: 'fr',
  de: 'de',
  vi: 'vi',
  th: 'th',
  nl: 'nl',
  he: 'he',
  sr: 'sr',
}

/** Maps the same keys to the locales of dates and times. */
export const isoLocaleMapping: Record<string, string> = { ...localeMapping, jp: 'ja' }

/** The languages available without the server's list. */
export const builtInLanguages = [
  { locale: 'en', name: 'English' },
  { locale: 'zhcn', name: '简体中文' },
  { locale: 'jp', name: '日本語' },
  { locale: 'ko', name: '한국어' },
  { locale: 'tc', name: 'taiwan' },
  { locale: 'es', name: 'espanish' },
  { locale: 'fr', name: 'french' },
  { locale: 'de', name: 'de' },
  { locale: 'vn', name: 'vietnam' },
  { locale: 'th', name: 'thailand' },
  { locale: 'nl', name: 'dutch' },
  { locale: 'he', name: 'עִברִית' },
  { locale: 'sr', name: 'Serbian' },
] as const
