import { t } from '@/core/texts/translations'
import type { TextInput } from '../form/TextInput'
import { showDualButtonDialog } from './DualButtonDialog'

/** Asks before changes are lost, or asks the given `question`. True if the user agrees. */
export async function mayDiscard(question?: { title: string; message: string }): Promise<boolean> {
  const isDiscarded = await showDualButtonDialog({
    title: t('discard_changes'),
    message: t('discard_changes_confirmation'),
    ...question,
    confirm: t('discard_option'),
    cancel: t('cancel'),
  })
  return isDiscarded === true
}

/** Asks only if one of these fields was changed. */
export async function mayDiscardTexts(...fields: TextInput[]): Promise<boolean> {
  return !fields.some(({ isChanged }) => isChanged) || mayDiscard()
}
