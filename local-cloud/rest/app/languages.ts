import { open, type Routes } from '../Routes'
import { translations } from './translations'

const names = {
  en: ['English', 'English'],
  'zh-cn': ['Chinese (Simplified)', '简体中文'],
  zh: ['Chinese (Traditional)', '繁體中文'],
  jp: ['Japanese', '日本語'],
  kr: ['Korean', '한국어'],
  es: ['Spanish', 'Español'],
  fr: ['French', 'Français'],
  de: ['German', 'Deutsch'],
  vi: ['Vietnamese', 'Tiếng Việt'],
  th: ['Thai', 'ไทย'],
  he: ['Hebrew', 'עברית'],
  sr: ['Serbian', 'Српски'],
}

export const languages: Routes = {
  'GET /api/etc/languagelist': open(() =>
    Object.entries(names).map(([key, [language, native]], index) => ({
      ID: index + 1,
      CreatedAt: '2022-10-24T02:57:08.21253Z',
      UpdatedAt: '2022-10-24T02:57:08.21253Z',
      DeletedAt: null,
      key,
      language,
      native,
    })),
  ),

  'GET /api/etc/language': open(() => translations()),
}
