import type {PaymentMethod} from '#/api/types.generated'
import type {IconShape} from '#/components/Icon'
import {bankIcon} from '#/icons/bankIcon'
import {fileTextIcon} from '#/icons/fileTextIcon'
import {globeIcon} from '#/icons/globeIcon'
import {moneyIcon} from '#/icons/moneyIcon'
import {questionIcon} from '#/icons/questionIcon'
import type {TextKey} from '#/shell/texts/Texts'

interface PaymentMethodLook {
  readonly label: TextKey | undefined
  readonly icon: IconShape
  readonly color: 'mutedText' | 'brand' | 'amber'
}

/** How people pay, the most usual first. */
export const paymentMethods = {
  CASH: {label: 'payment.CASH', icon: moneyIcon, color: 'mutedText'},
  BANK_TRANSFER: {label: 'payment.BANK_TRANSFER', icon: bankIcon, color: 'brand'},
  CHECK: {label: 'payment.CHECK', icon: fileTextIcon, color: 'amber'},
  ONLINE: {label: 'payment.ONLINE', icon: globeIcon, color: 'brand'},
} as const satisfies {readonly [method: string]: PaymentMethodLook}

const unknown: PaymentMethodLook = {label: undefined, icon: questionIcon, color: 'mutedText'}

export const paymentMethodStyle = (method: PaymentMethod | null): PaymentMethodLook =>
  (paymentMethods as {readonly [method: string]: PaymentMethodLook})[method ?? ''] ?? unknown
