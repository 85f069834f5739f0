import { open, type Routes } from '../Routes'
import { translations } from './translations'

/** The languages that the app has texts in. */
const names = {
  en: ['English', 'English'],
  'zh-cn': ['Chinese (Simplified)', '简体中文'],
  de: ['German', 'Deutsch'],
  he: ['Hebrew', 'עברית'],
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
