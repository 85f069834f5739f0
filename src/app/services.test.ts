import { expect, test } from 'vitest'
import { FrameService } from '@/features/other-devices/FrameService'
import { ChatNotificationService } from '@/features/chat/messages/ChatNotificationService'
import { LanguageService } from '@/features/language/LanguageService'
import { WatchControlService } from '@/features/watch-control/WatchControlService'
import { signedInApp } from '@/platform/http/testing/signedInApp'
import { AnalyticService } from '@/platform/telemetry/AnalyticService'

const mia = '860000000000011'

// The other services have tests of their own.
test.each([
  ['what uses the app', () => new AnalyticService().userTrack()],
  ['the other devices', () => new FrameService().getAvailableFrame('child-emma.berg')],
  ['a deleted alarm', () => new WatchControlService().deleteAlarm(mia, 'Get up')],
  [
    'a message for a watch',
    () => new ChatNotificationService().mqttPostMessageNotif('family', true, ['mia.berg'], 1),
  ],
  ['the languages', () => new LanguageService().getLanguageList()],
  ['the texts', () => new LanguageService().getTranslations()],
])('the server knows of %s', async (_, ask) => {
  await signedInApp()
  expect(await ask()).toMatchObject({ success: true, message: expect.any(String) })
})
