import { t } from '@/core/texts/translations'
import { mayDiscard } from '@/ui/dialogs/mayDiscard'

/** Asks before a video is lost that was just recorded. True if the user agrees. */
export const mayDiscardRecording = (): Promise<boolean> =>
  mayDiscard({ title: t('discard_film'), message: t('discard_film_confirmation') })
