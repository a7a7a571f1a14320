import type {TicketStatus} from '#/api/types.generated'
import {StatusChip} from '#/components/StatusChip'
import {ticketStatusLabels} from '#/features/messaging/records'
import {useTexts} from '#/shell/texts/useTexts'
import {useColors} from '#/shell/theme/useColors'

/** A ticket's status. An unknown one counts as open. */
export function TicketStatusChip({status}: {status: TicketStatus}) {
  const {t} = useTexts()
  const colors = useColors()
  const known = (status in ticketStatusLabels ? status : 'OPEN') as keyof typeof ticketStatusLabels
  const color = {
    OPEN: colors.brand,
    IN_PROGRESS: colors.warning,
    SOLVED: colors.success,
    CLOSED: colors.mutedText,
  }[known]
  return <StatusChip isDense label={t(ticketStatusLabels[known])} color={color} />
}
