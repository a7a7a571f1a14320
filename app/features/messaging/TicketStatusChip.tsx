import type {TicketStatus} from '#/api/types.generated'
import {StatusChip} from '#/components/StatusChip'
import {ticketStatusLabels} from '#/features/messaging/records'
import {useTexts} from '#/shell/texts/useTexts'
import {useColors} from '#/shell/theme/useColors'

/** How a ticket stands. A state that is not known counts as open. */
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
