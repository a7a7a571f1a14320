import {confirmDeletion} from '#/components/deletion/confirmDeletion'
import {translate} from '#/shell/texts/translate'
import type {PageScope} from '#/state/useHolder'

/** Asks before a parent is removed from a student; true only when the user has agreed. */
export const confirmUnlinking = (page: PageScope, subject: string): Promise<boolean> =>
  confirmDeletion(page, {
    subject,
    message: [
      translate('Are you sure you want to remove this parent link?'),
      translate('parent.unlink.tickets'),
    ].join('\n'),
  })
