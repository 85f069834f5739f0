import { when } from 'mobx'
import { dialogStack } from '@/ui/dialogs/dialogStack'
import type { QuiroMomentsModel } from '../records/QuiroMomentsModel'
import type { CommentSubject } from './CommentSender'
import { QuiroMomentsCommentController } from './QuiroMomentsCommentController'
import { QuiroMomentsPostCommentTextField } from './QuiroMomentsPostCommentTextField'

/** Opens the field for a comment. */
export async function invokeCommentBottomSheet(
  post: QuiroMomentsModel,
  subject?: CommentSubject,
): Promise<void> {
  const controller = new QuiroMomentsCommentController(post, subject)
  let mustReopen: boolean
  do {
    await dialogStack.open(
      (close) => <QuiroMomentsPostCommentTextField controller={controller} onClose={close} />,
      { form: 'sheet', label: controller.label },
    )
    // If the sheet was closed before a failed response, it opens again with the text.
    const wasSending = controller.isLoading
    await when(() => !controller.isLoading)
    mustReopen = wasSending && controller.hasFailed
  } while (mustReopen)
}
