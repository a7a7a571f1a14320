import {StatusChip} from '#/components/StatusChip'
import {useTexts} from '#/shell/texts/useTexts'
import {useColors} from '#/shell/theme/useColors'

/** A request's status; an unknown one is shown as overtaken. */
export function EditRequestStatusChip({status, isDense = false}: {status: string; isDense?: boolean}) {
  const {t} = useTexts()
  const colors = useColors()
  const looks = {
    PENDING: [t('studentEditReq.pending'), colors.warning],
    APPROVED: [t('studentEditReq.approved'), colors.success],
    REJECTED: [t('studentEditReq.rejected'), colors.error],
    CANCELLED: [t('studentEditReq.cancelled'), colors.mutedText],
  } as const
  const [label, color] = looks[status as keyof typeof looks] ?? [
    t('studentEditReq.superseded'),
    colors.mutedText,
  ]
  return <StatusChip isDense={isDense} label={label} color={color} />
}
