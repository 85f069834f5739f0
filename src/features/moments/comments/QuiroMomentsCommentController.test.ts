import { beforeEach, expect, test, vi } from 'vitest'
import { provide, type Registered } from '@/core/registry'
import type { TellProgress, VoiceRecorder } from '@/features/media/voice/VoiceRecorder'
import { ResponseEntity } from '@/platform/http/ResponseEntity'
import type { QuiroMomentsService } from '../QuiroMomentsService'
import { QuiroMomentsModel } from '../records/QuiroMomentsModel'
import { Topcomments } from '../records/Topcomments'
import { QuiroMomentsCommentController } from './QuiroMomentsCommentController'

let tell: TellProgress | undefined
let recorder: { seconds: number }

vi.mock('@/features/media/voice/VoiceRecorder', () => ({
  VoiceRecorder: {
    start: async (listener: TellProgress) => {
      tell = listener
      recorder = {
        seconds: 0,
        stop: async () => new File(['hum'], 'Recording1.aac'),
        cancel: async () => {},
        whenLost: () => {},
      } as Partial<VoiceRecorder> as VoiceRecorder
      return recorder
    },
  },
}))
vi.mock('@/ui/dialogs/ToastUtils', () => ({
  ToastUtils: { showToastWarning: vi.fn<() => void>() },
}))

const old = Topcomments.create({ id: 1, token: 'me', comment: 'Ha!' })
const post = QuiroMomentsModel.create({ id: 7, topcomments: [old] })
const done = ResponseEntity.found()
const lost = ResponseEntity.failure<never>('No answer')
const detailsWith = (...topcomments: Topcomments[]) =>
  ResponseEntity.fromJson(
    { code: '1000', data: [{ id: 7, topcomments }] },
    QuiroMomentsModel.fromJson,
  )

const server = {
  commentPost: vi.fn<QuiroMomentsService['commentPost']>(),
  commentEdit: vi.fn<QuiroMomentsService['commentEdit']>(),
  deleteComment: vi.fn<QuiroMomentsService['deleteComment']>(),
  getPostDetails: vi.fn<QuiroMomentsService['getPostDetails']>(),
}
const provideFake = <N extends keyof Registered>(name: N, fake: object) =>
  provide(name, () => fake as Registered[N])

let controller: QuiroMomentsCommentController

beforeEach(() => {
  vi.resetAllMocks()
  vi.stubGlobal('navigator', {})
  for (const call of [server.commentPost, server.commentEdit, server.deleteComment])
    call.mockResolvedValue(done)
  server.getPostDetails.mockResolvedValue(detailsWith(old))
  provideFake('QuiroMomentsService', server)
  provideFake('Session', { accessToken: 'me', isSignedIn: true })
  provideFake('Posts', { updatePost: async () => {} })
  provideFake('Films', { pause: () => {} })
  provideFake('EmojiController', { updateEmojiCount: async () => {} })
  provideFake('PermissionHelper', { microphoneGranted: true })
  controller = new QuiroMomentsCommentController(post)
})

const speak = async (seconds: number, slideTo = 300) => {
  tell = undefined
  controller.onLongPressStart(300)
  await vi.waitFor(() => expect(tell).toBeDefined())
  for (let report = 1; report <= seconds * 5; report++) tell!(report / 5, 40 + report / 2)
  recorder.seconds = seconds
  controller.onLongPressMoveUpdate(slideTo)
  await controller.onLongPressEnd()
}

test('a comment has 16 characters, and an emoji of several code points is one', () => {
  controller.onChanged('12345678901234👨‍👩‍👧‍👦XY')
  expect(controller).toMatchObject({ text: '12345678901234👨‍👩‍👧‍👦X', remainingCharacters: 0 })
  // Chinese characters that are still typed as Latin letters are cut only when they are complete.
  controller.onChanged('wo men yi qi qu hai bian', true)
  expect(controller).toMatchObject({ remainingCharacters: -8 })
  controller.onChanged('我们一起去海边')
  expect(controller).toMatchObject({ remainingCharacters: 9 })
})

test('an emoji comment has at most five emoji, also when it is edited', async () => {
  const own = Topcomments.create({ id: 1, comment: 'emojiii:http://a,http://b' })
  controller = new QuiroMomentsCommentController(post, { selectedCommentToEdit: own })
  for (const url of ['http://c', undefined, 'http://d', 'http://e', 'http://f'])
    await controller.onEmojiTap({ url })
  expect(controller.remainingCharacters).toBe(0)
  controller.onBackspaceTap()
  await controller.onConfirmTap()
  const comment = 'emojiii:http://a,http://b,http://c,http://d'
  expect(server.commentEdit).toHaveBeenCalledWith(1, 'emojiComment', comment)
  expect(server.commentPost).not.toHaveBeenCalled()
})

test.each([
  [1.4, '40.5,41.5,42.5,43.5'],
  [8, '40.5,41.5,42.5,43.5,44.5,45.5,46.5,47.5,48.5,49.5,50.5,51.5,52.5'],
])('a recording of %d seconds is sent with every second level', async (seconds, audiowaves) => {
  await speak(seconds)
  const said = { type: 'voiceComment', voiceComment: expect.any(File), audiowaves }
  expect(server.commentPost).toHaveBeenCalledWith(7, 'voiceComment', undefined, said)
  expect(controller.isSent).toBe(true)
})

test('a short or cancelled recording isn’t sent, but a complete one can’t be cancelled', async () => {
  await speak(0.9)
  await speak(3, 279)
  expect(server.commentPost).not.toHaveBeenCalled()
  expect(controller).toMatchObject({ newCommentType: 'text', recordedFile: undefined })
  await speak(8, 200)
  expect(server.commentPost).toHaveBeenCalledOnce()
})

test('two taps send one comment', async () => {
  controller.onChanged(' Ha! ')
  await Promise.all([controller.onConfirmTap(), controller.onConfirmTap()])
  expect(server.commentPost).toHaveBeenCalledOnce()
  expect(server.commentPost.mock.calls[0]![3]).toMatchObject({ comment: 'Ha!' })
})

test('after a lost response, an older comment with the same text isn’t taken for the new one', async () => {
  controller.onChanged('Ha!')
  server.commentPost.mockResolvedValue(lost)
  await controller.onConfirmTap()
  expect(controller).toMatchObject({ hasFailed: true, isSent: false, text: 'Ha!' })

  server.getPostDetails.mockResolvedValue(detailsWith(old, { ...old, id: 2 }))
  await controller.onConfirmTap()
  expect(controller).toMatchObject({ hasFailed: false, isSent: true })
  expect(server.commentPost).toHaveBeenCalledOnce()
})

test('a recording that arrived unnoticed is replaced by the text written instead', async () => {
  server.commentPost.mockResolvedValue(lost)
  server.getPostDetails.mockResolvedValue(lost)
  await speak(2)
  expect(controller.isNewCommentValid()).toBe(true)
  controller.resetVoiceDependicies()
  controller.onChanged('Hm')

  const { audiowaves } = server.commentPost.mock.calls[0]![3]
  server.getPostDetails.mockResolvedValue(
    detailsWith(old, Topcomments.create({ id: 2, token: 'me', audiowaves })),
  )
  server.commentPost.mockResolvedValue(done)
  await controller.onConfirmTap()
  expect(server.deleteComment).toHaveBeenCalledWith(7, 2)
  expect(server.commentPost.mock.lastCall![3]).toMatchObject({ comment: 'Hm' })
})
