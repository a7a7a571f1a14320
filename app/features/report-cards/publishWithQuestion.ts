import {showConfirmDialog} from '#/components/floating/showConfirmDialog'
import {keepFromTelling} from '#/components/floating/tellFailure'
import {AppException, failureCodeOf} from '#/session/AppException'
import {translate} from '#/shell/texts/translate'
import type {PageScope} from '#/state/useHolder'

/**
 * Publishes after the user has agreed. Where marks are missing the server refuses, and the user is asked again. Answers
 * with the published cards; undefined when there are none, which the user knows by then.
 */
export async function publishWithQuestion<Result>(
  page: PageScope,
  publish: (confirmIncomplete: boolean) => Promise<Result>,
  question: 'reportCard.confirmIncomplete.body' | 'reportCard.confirmIncomplete.bulkBody',
): Promise<Result | undefined> {
  try {
    return await publish(false)
  } catch (error) {
    if (!(error instanceof AppException)) throw error
    if (failureCodeOf(error) !== 'REPORT_CARD_INCOMPLETE') return undefined
    keepFromTelling(error)
  }
  const isSure = await showConfirmDialog(page, {
    title: translate('reportCard.confirmIncomplete.title'),
    message: translate(question),
    confirmLabel: translate('reportCard.publishAnyway'),
  })
  return isSure ? publish(true).catch(() => undefined) : undefined
}

/** Asks before parents see a card. */
export const confirmPublishing = (page: PageScope, subject: string): Promise<boolean> =>
  showConfirmDialog(page, {
    title: translate('Publish Report Card?'),
    subject,
    message: translate('This will make the report card visible to parents. Continue?'),
    confirmLabel: translate('Publish Report Card'),
  })
