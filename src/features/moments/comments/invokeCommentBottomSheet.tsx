import { when } from 'mobx'
import { dialogStack } from '@/ui/dialogs/dialogStack'
import type { QuiroMomentsModel } from '../records/QuiroMomentsModel'
import type { CommentSubject } from './CommentSender'
import { QuiroMomentsCommentController } from './QuiroMomentsCommentController'
import { QuiroMomentsPostCommentTextField } from './QuiroMomentsPostCommentTextField'

/** Lets the user say something about a post. */
export async function invokeCommentBottomSheet(
  post: QuiroMomentsModel,
  subject?: CommentSubject,
): Promise<void> {
  const controller = new QuiroMomentsCommentController(post, subject)
  let isLeftBehind: boolean
  do {
    await dialogStack.open(
      (close) => <QuiroMomentsPostCommentTextField controller={controller} onClose={close} />,
      { form: 'sheet', label: controller.label },
    )
    // Who doesn't wait for the answer gets back what couldn't be sent.
    const wasOnItsWay = controller.isLoading
    await when(() => !controller.isLoading)
    isLeftBehind = wasOnItsWay && controller.hasFailed
  } while (isLeftBehind)
}
