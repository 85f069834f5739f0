import { expect, test, vi } from 'vitest'
import { find } from '@/core/registry'
import { t } from '@/core/texts/translations'
import { provideSettings } from '@/features/settings/feature'
import { signedInApp } from '@/platform/http/testing/signedInApp'
import { provideLanguage } from './feature'

vi.mock('./loadTranslationAsset', () => ({
  loadTranslationAsset: async () => ({ en: { search: 'From the asset', no_chats_yet: 'Ours' } }),
}))

const DOWNLOAD = '/api/etc/language'

test('shows the texts of the asset, then those of the server, and downloads them again only if there are newer ones', async () => {
  const { cloud } = await signedInApp()
  Object.assign(find('LocalStorage'), { langId: 'he' })
  provideSettings()
  /** Starts the app. Resolves to the first text that it shows, and the number of downloads so far. */
  const start = async () => {
    provideLanguage()
    const controller = await find('LanguageController').init()
    const first = t('search')
    // The stored language is selected after the texts have been refreshed.
    await vi.waitFor(() => expect(controller.selectedIndex).toBe(11))
    const downloads = cloud.journal.requestsTo(DOWNLOAD)
    return [first, downloads.length]
  }

  expect(await start()).toEqual(['From the asset', 1])
  expect(await start()).toEqual(['Search', 1])

  const body = { code: '1000', data: { MOBILETRANS_VERSION: 2 ** 50 } }
  cloud.faults.add({ on: 'rest', path: '/api/etc/mobilever', do: 'refuse', status: 200, body })
  expect(await start()).toEqual(['Search', 2])
  expect(await start()).toEqual(['Search', 2])
  // The server has no text for this key.
  expect(t('no_chats_yet')).toBe('Ours')

  const nothing = { code: '1000', data: [] }
  body.data.MOBILETRANS_VERSION *= 2
  cloud.faults.add({ on: 'rest', path: DOWNLOAD, do: 'refuse', status: 200, body: nothing })
  expect(await start()).toEqual(['Search', 3])
  expect(t('search')).toBe('Search')
})
