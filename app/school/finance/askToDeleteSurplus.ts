import {showConfirmDialog} from '#/components/floating/showConfirmDialog'
import {translate} from '#/shell/texts/translate'
import type {PageScope} from '#/state/useHolder'

/** Where the school has recorded something twice, says so, and deletes the second one when the user agrees. */
export async function askToDeleteSurplus<Item extends {readonly id: string}>(
  page: PageScope,
  subject: string,
  surplus: Item | undefined,
  remove: (surplus: Item) => Promise<unknown>,
): Promise<void> {
  if (!surplus) return
  const isSure = await showConfirmDialog(page, {
    title: translate('surplus.title'),
    subject,
    message: translate('surplus.message'),
    confirmLabel: translate('surplus.delete'),
    isDestructive: true,
  })
  if (isSure) await remove(surplus)
}
