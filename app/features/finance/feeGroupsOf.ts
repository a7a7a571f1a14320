import {type FeeTypeInfo, feeKindOf} from '#/features/finance/feeTypes'

const titles = {
  grade: 'By grade',
  subject: 'By subject',
  bus: 'tuition.busFee',
  general: 'tuition.kind.custom',
} as const

type Kind = keyof typeof titles

interface FeeGroup {
  readonly kind: Kind
  readonly title: (typeof titles)[Kind]
  readonly feeTypes: readonly FeeTypeInfo[]
}

/** Fee types by what they are for; kinds of which there are none are left out. */
export const feeGroupsOf = (feeTypes: readonly FeeTypeInfo[]): readonly FeeGroup[] =>
  (Object.keys(titles) as Kind[])
    .map(kind => ({
      kind,
      title: titles[kind],
      feeTypes: feeTypes.filter(feeType => feeKindOf(feeType) === kind),
    }))
    .filter(group => group.feeTypes.length > 0)
