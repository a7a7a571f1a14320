import type {BusTripDirection} from '#/api/types.generated'
import {StatusChip} from '#/components/StatusChip'
import type {StudentTripStatus} from '#/school/transport/records'
import {studentTripStatusLabel, tripStudentStatusColor} from '#/school/transport/studentTripStatus'
import {useTexts} from '#/shell/texts/useTexts'
import {useColors} from '#/shell/theme/useColors'

interface StudentTripStatusChipProps {
  status: StudentTripStatus
  direction: BusTripDirection
}

/** A student's status on a trip. */
export function StudentTripStatusChip({status, direction}: StudentTripStatusChipProps) {
  const {t} = useTexts()
  return (
    <StatusChip
      label={t(studentTripStatusLabel(direction, status))}
      color={tripStudentStatusColor(status, useColors())}
      isLarge
    />
  )
}
