import {showConfirmDialog} from '#/components/floating/showConfirmDialog'
import {translate} from '#/shell/texts/translate'
import type {PageScope} from '#/state/useHolder'

/** A number that was copied from the row above reaches another family, or signs in one of the staff. */
export const confirmSharedPhone = (page: PageScope, others: readonly string[]): Promise<boolean> =>
  showConfirmDialog(page, {
    title: translate('parent.phone.shared.title', {names: others.join('، ')}),
    message: translate('parent.phone.shared.body'),
    confirmLabel: translate('parent.phone.shared.confirm'),
  })
