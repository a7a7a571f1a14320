import {type Question, showConfirmDialog} from '#/components/floating/showConfirmDialog'
import {translate} from '#/shell/texts/translate'
import type {PageScope} from '#/state/useHolder'

/** Asks before one thing is deleted; true only when the user has agreed. */
export const confirmDeletion = (
  page: PageScope,
  question: Pick<Question, 'subject' | 'message' | 'confirmLabel'>,
): Promise<boolean> =>
  showConfirmDialog(page, {...question, title: translate('Confirm Delete'), isDestructive: true})
