import { expect, test } from 'vitest'
import { provide } from '@/core/registry'
import { dialogStack } from '@/ui/dialogs/dialogStack'
import { QuiroMomentsPostController } from './QuiroMomentsPostController'

test.each([
  ['a new recording is lost only if the user agrees', true],
  ['a video from the gallery can be left without a question', false],
])('%s', async (_, isRecording) => {
  provide('Posts', () => ({ getUserRoleList: async () => [], get: () => undefined }) as never)
  const picked = { files: [new File(['film'], 'film.mp4')], isVideo: true, isRecording }
  const leaving = new QuiroMomentsPostController({}, picked).mayLeave()
  const question = dialogStack.dialogs.find(({ isOpen }) => isOpen)
  expect(question !== undefined).toBe(isRecording)
  question?.dismiss()
  expect(await leaving).toBe(!isRecording)
})
