import {formatAmount} from '#/components/format/formatAmount'
import {isolatedName} from '#/components/format/isolatedText'
import type {TuitionPlanInfo} from '#/school/finance/records'
import {studentNameOf} from '#/session/studentNameOf'
import type {Texts} from '#/shell/texts/Texts'

/** Whose money was saved, and how much: when it is told, another student's page may be open. */
export const sumOfStudent = (plan: TuitionPlanInfo, amount: number, texts: Texts): string =>
  `${isolatedName(studentNameOf(plan))} · ${formatAmount(amount, texts)}`
