import {isolatedText} from '#/components/format/isolatedText'
import type {Texts} from '#/shell/texts/Texts'

/** An amount in whole pounds. */
export function formatMoney(amount: number, texts: Texts): string {
  const whole = Number(amount.toFixed(0))
  return `${whole < 0 ? isolatedText(String(whole)) : whole} ${texts.t('currency.symbol')}`
}
