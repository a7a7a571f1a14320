import {isolatedText} from '#/components/format/isolatedText'
import type {Texts} from '#/shell/texts/Texts'

/** A sum with the fraction that it has, on one line with its currency; a dash for one that is not known. */
export function formatAmount(amount: number | undefined, texts: Texts): string {
  const sum = amount === undefined ? '—' : String(Math.round(amount * 100) / 100)
  return `${amount !== undefined && amount < 0 ? isolatedText(sum) : sum}\u00A0${texts.t('currency.symbol')}`
}
