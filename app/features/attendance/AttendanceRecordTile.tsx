import {View} from 'react-native'
import {AccentStripe} from '#/components/AccentStripe'
import {showConfirmDialog} from '#/components/floating/showConfirmDialog'
import {formatDateMedium, parseIsoDate, weekdayLabel} from '#/components/format/dates'
import {Icon} from '#/components/Icon'
import {IconButton} from '#/components/IconButton'
import {InitialsAvatar} from '#/components/InitialsAvatar'
import {StatusChip} from '#/components/StatusChip'
import {SurfaceCard} from '#/components/SurfaceCard'
import {Text} from '#/components/Text'
import {AttendanceBloc} from '#/features/attendance/AttendanceBloc'
import type {AttendanceRecord} from '#/features/attendance/records'
import {noteIcon} from '#/icons/noteIcon'
import {questionIcon} from '#/icons/questionIcon'
import {trashIcon} from '#/icons/trashIcon'
import {statusColor, statusLook} from '#/school/attendance/statusLooks'
import {hasPermission} from '#/session/permissions'
import {studentNameOf} from '#/session/studentNameOf'
import {useSession} from '#/session/useSession'
import {useTexts} from '#/shell/texts/useTexts'
import {withOpacity} from '#/shell/theme/contrast'
import {beside, wrapped} from '#/shell/theme/layouts'
import {corners, space} from '#/shell/theme/measures'
import {useColors} from '#/shell/theme/useColors'
import {useHolder, usePage} from '#/state/useHolder'

interface AttendanceRecordTileProps {
  record: AttendanceRecord
  /** Set where another student has the same name. */
  studentNumber: string | undefined
  /** All records are of one student: the tile then shows the day, not the name. */
  isOfOneStudent: boolean
}

/** A student's attendance on one day. */
export function AttendanceRecordTile({record, studentNumber, isOfOneStudent}: AttendanceRecordTileProps) {
  const texts = useTexts()
  const {t, language} = texts
  const colors = useColors()
  const page = usePage()
  const attendance = useHolder(AttendanceBloc)
  const mayDelete = hasPermission(useSession(), 'ATTENDANCE_UPDATE')
  const name = studentNameOf(record)
  const look = statusLook(record.status)
  const color = statusColor(record.status, colors)
  const hasStripe = record.status === 'LATE' || record.status === 'UNEXCUSED_ABSENCE'
  const day = parseIsoDate(record.date)
  const date = formatDateMedium(record.date, language)
  const remove = async () => {
    const isSure = await showConfirmDialog(page, {
      title: t('Delete'),
      message: t('attendance.deleteQuestion', {name, date}),
      confirmLabel: t('Delete'),
      isDestructive: true,
    })
    if (isSure) void attendance.deleteAttendance(record)
  }
  return (
    <SurfaceCard
      padding={space.medium}
      trailing={
        mayDelete ? (
          <IconButton
            icon={trashIcon}
            label={t('Delete')}
            color={colors.error}
            onPress={() => void remove()}
          />
        ) : null
      }
    >
      {hasStripe ? <AccentStripe color={color} /> : null}
      <View style={beside.medium}>
        {isOfOneStudent ? null : <InitialsAvatar name={name} radius={20} />}
        <View style={{flex: 1}}>
          <Text weight="medium" numberOfLines={2}>
            {isOfOneStudent && day ? weekdayLabel(day, texts) : name}
          </Text>
          <View style={[wrapped.small, {rowGap: 0}]}>
            <Text variant="caption" tone="muted">
              {[studentNumber, date].filter(Boolean).join(' · ')}
            </Text>
            <StatusChip
              isDense
              label={look ? t(look.label) : record.status}
              icon={look?.icon ?? questionIcon}
              color={color}
            />
          </View>
        </View>
      </View>
      {record.notes && record.status === 'EXCUSED_ABSENCE' ? (
        <View
          style={{
            flexDirection: 'row',
            gap: space.small,
            marginTop: space.small,
            padding: space.small,
            borderRadius: corners.medium,
            backgroundColor: withOpacity(color, 0.08),
          }}
        >
          <Icon icon={noteIcon} size={16} color={colors.asText(colors.mutedText)} />
          <Text variant="label" weight="regular" grow>
            {record.notes}
          </Text>
        </View>
      ) : null}
    </SurfaceCard>
  )
}
