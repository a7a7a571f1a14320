import {StatusChip} from '#/components/StatusChip'
import {feeKindOf} from '#/features/fee-types/feeTypes'
import {useTexts} from '#/shell/texts/useTexts'
import {useColors} from '#/shell/theme/useColors'

interface FeeKindBadgeProps {
  /** A fee type, or that of a plan; a plan without one was made by hand. */
  fee:
    | {
        readonly is_bus: boolean
        readonly grade: {readonly id: string; readonly name: string} | null
        readonly subject: {readonly id: string; readonly name: string} | null
      }
    | null
    | undefined
}

/** The grade, the subject or the bus for which a fee is. */
export function FeeKindBadge({fee}: FeeKindBadgeProps) {
  const {t} = useTexts()
  const colors = useColors()
  const looks = {
    grade: [fee?.grade?.name ?? t('By grade'), colors.brand],
    subject: [fee?.subject?.name ?? t('By subject'), colors.indigo],
    bus: [t('tuition.busFee'), colors.warmAccent],
    general: [t('tuition.kind.custom'), colors.info],
  } as const
  const [label, color] = looks[fee ? feeKindOf({...fee, grade_id: fee.grade?.id ?? null}) : 'general']
  return <StatusChip isDense label={label} color={color} />
}
