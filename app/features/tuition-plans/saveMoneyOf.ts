import {savedFor, tellSaved} from '#/components/floating/tellFailure'
import {formatAmount} from '#/components/format/formatAmount'
import {isolatedName} from '#/components/format/isolatedText'
import {service} from '#/shell/service'
import {LanguageCubit} from '#/shell/texts/LanguageCubit'
import type {TextKey} from '#/shell/texts/Texts'

/**
 * Saves a student's money. What is said afterwards names the student and the sum, also after a failure: by then its
 * user may be at the next family's page.
 */
export async function saveMoneyOf<Result>(
  student: string,
  amount: number,
  said: TextKey,
  save: () => Promise<Result>,
): Promise<Result> {
  const texts = service(LanguageCubit).state
  const subject = `${isolatedName(student)} · ${formatAmount(amount, texts)}`
  const result = await savedFor(subject, save())
  tellSaved(`${texts.t(said)}: ${subject}`)
  return result
}
