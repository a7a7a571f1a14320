import {feeKindOf, type TuitionTemplateInfo} from '#/features/fee-types/feeTypes'

const titles = {
  grade: 'By grade',
  subject: 'By subject',
  bus: 'tuition.busFee',
  general: 'tuition.kind.custom',
} as const

type Kind = keyof typeof titles

export interface FeeGroup {
  readonly kind: Kind
  readonly title: (typeof titles)[Kind]
  readonly feeTypes: readonly TuitionTemplateInfo[]
}

/**
 * Fee types by their purpose, those of one grade together. Empty groups are left out, but for the `expected` one where
 * there are others.
 */
export const feeGroupsOf = (feeTypes: readonly TuitionTemplateInfo[], expected?: Kind): readonly FeeGroup[] =>
  (Object.keys(titles) as Kind[])
    .map(kind => ({
      kind,
      title: titles[kind],
      feeTypes: byGrade(feeTypes.filter(feeType => feeKindOf(feeType) === kind)),
    }))
    .filter(group => group.feeTypes.length > 0 || (group.kind === expected && feeTypes.length > 0))

/** The grades stay in their first order. */
function byGrade(feeTypes: readonly TuitionTemplateInfo[]): readonly TuitionTemplateInfo[] {
  const names = new Set(feeTypes.map(({grade}) => grade?.name))
  return [...names].flatMap(name => feeTypes.filter(({grade}) => grade?.name === name))
}
