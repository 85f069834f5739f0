import 'fake-indexeddb/auto'
import { beforeEach, describe, expect, test, vi } from 'vitest'
import { accountScope } from '@/core/accountScope'
import { find, provide } from '@/core/registry'
import type { ProfileService } from '@/features/account/ProfileService'
import { accountBox } from '@/platform/boxes/HiveHelper'
import { ResponseEntity } from '@/platform/http/ResponseEntity'
import { isAskedNow } from './followOwnPhone'
import { ScreenTime } from './ScreenTime'

const SECOND = 1000

test.each([
  [10, true],
  [16, false],
  [0, true],
  [-59, true],
  [-60, false],
])('a question from %d seconds ahead is answered: %s', (ahead, isAnswered) => {
  const now = Date.now()
  expect(isAskedNow(String(now + ahead * SECOND), now)).toBe(isAnswered)
  expect(isAskedNow('soon', now)).toBe(false)
})

describe('screen time', () => {
  const uploads: number[] = []
  let isAccepted = true
  const box = () => find('HiveHelper').getBox(accountBox<number | string>('screentime'))

  beforeEach(async () => {
    vi.useFakeTimers({ now: new Date(2026, 4, 3, 9), toFake: ['Date', 'performance'] })
    await accountScope.close()
    uploads.length = 0
    isAccepted = true
    const updateScreenTime = async (minutes: number) => {
      uploads.push(minutes)
      return isAccepted ? ResponseEntity.fromJson({ code: '1000' }) : ResponseEntity.failure('No')
    }
    provide('ProfileService', () => ({ updateScreenTime }) as ProfileService)
    await (await box()).put('total_screen_time', 3725)
    await (await box()).put('upload_date', '02/05/2026')
  })

  test('is uploaded once a day, in whole minutes', async () => {
    const time = new ScreenTime()
    await Promise.all([time.checkScreenTimeUpload(), time.checkScreenTimeUpload()])
    await time.checkScreenTimeUpload()
    expect(uploads).toEqual([62])
    expect((await box()).get('total_screen_time')).toBe(0)
    expect((await box()).get('upload_date')).toBe('03/05/2026')
  })

  test('stays for the next time when the upload is refused', async () => {
    isAccepted = false
    await new ScreenTime().checkScreenTimeUpload()
    expect((await box()).get('total_screen_time')).toBe(3725)
  })

  test('adds up over several visits, whatever the clock is set to', async () => {
    const time = new ScreenTime()
    for (const seconds of [10, 20]) {
      time.begin()
      vi.advanceTimersByTime(seconds * SECOND)
      vi.setSystemTime(Date.now() - 3600 * SECOND)
      await time.saveScreenTime()
    }
    expect((await box()).get('total_screen_time')).toBe(3755)
  })
})
