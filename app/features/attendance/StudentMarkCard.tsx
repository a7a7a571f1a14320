import {useState} from 'react'
import {View} from 'react-native'
import {HighlightFrame} from '#/components/HighlightFrame'
import {Icon} from '#/components/Icon'
import {InitialsAvatar} from '#/components/InitialsAvatar'
import {Pressable} from '#/components/Pressable'
import {StatusChip} from '#/components/StatusChip'
import {SurfaceCard} from '#/components/SurfaceCard'
import {Text} from '#/components/Text'
import {TextField} from '#/components/TextField'
import {WrittenText} from '#/components/WrittenText'
import {MarkEntriesCubit} from '#/features/attendance/MarkEntriesCubit'
import {markedStatus, offeredStatuses} from '#/features/attendance/marking'
import type {AttendanceRecord} from '#/features/attendance/records'
import {StatusLetters} from '#/features/attendance/StatusLetters'
import {excuseStatusLook} from '#/features/excuses/excuseStatusLook'
import {type AbsenceExcuse, dateRangeText} from '#/features/excuses/records'
import {caretDownIcon} from '#/icons/caretDownIcon'
import {caretUpIcon} from '#/icons/caretUpIcon'
import {firstAidKitIcon} from '#/icons/firstAidKitIcon'
import {noteIcon} from '#/icons/noteIcon'
import {statusLook} from '#/school/attendance/statusLooks'
import {type StudentSummary, studentDisplayName} from '#/school/students/records'
import {useTexts} from '#/shell/texts/useTexts'
import {withOpacity} from '#/shell/theme/contrast'
import {beside, stacked, wrapped} from '#/shell/theme/layouts'
import {corners, space} from '#/shell/theme/measures'
import {useColors} from '#/shell/theme/useColors'
import {useHolder, useHolderState} from '#/state/useHolder'

interface StudentMarkCardProps {
  student: StudentSummary
  /** Another student of the class has the same name: the card shows the number. */
  isNamesake: boolean
  record: AttendanceRecord | undefined
  excuse: AbsenceExcuse | undefined
  isDisabled: boolean
}

/** A student of the class with their status and excuse. */
export function StudentMarkCard({student, isNamesake, record, excuse, isDisabled}: StudentMarkCardProps) {
  const {t} = useTexts()
  const colors = useColors()
  const {user_id: id, student_number} = student
  const marks = useHolder(MarkEntriesCubit)
  const entry = useHolderState(marks, state => state.entries.get(id))
  const isNotSaved = useHolderState(marks, state => state.unsavedStudentIds.has(id))
  const status = markedStatus(record, entry)
  const name = studentDisplayName(student)
  // A colleague may have marked the student meanwhile: their status is shown before it is replaced.
  const recorded = record?.status !== status && statusLook(record?.status)
  const number = isNamesake ? student_number : undefined
  const spoken = [name, number].filter(Boolean).join(', ')
  const details = recorded
    ? [number, t('form.recordedNow', {value: t(recorded.letter)})].filter(Boolean).join(' · ')
    : student_number
  return (
    <HighlightFrame isHighlighted={isNotSaved}>
      <SurfaceCard padding={space.small} style={stacked.small}>
        <View style={wrapped.small}>
          <View style={[beside.medium, {flexGrow: 1, flexBasis: 150}]}>
            <InitialsAvatar name={name} radius={20} />
            <View style={{flex: 1}}>
              <Text weight="medium" numberOfLines={2}>
                {name}
              </Text>
              {details ? (
                <Text
                  variant="caption"
                  {...(recorded ? {color: colors.asText(colors.amber)} : {tone: 'muted'})}
                  numberOfLines={1}
                >
                  {details}
                </Text>
              ) : null}
            </View>
          </View>
          <StatusLetters
            name={spoken}
            value={status}
            offered={offeredStatuses(excuse !== undefined, status)}
            isDisabled={isDisabled}
            onChange={chosen => marks.enter(id, {status: chosen})}
          />
        </View>
        {excuse ? <ExcuseFold excuse={excuse} name={spoken} /> : null}
        {status === 'EXCUSED_ABSENCE' ? (
          <TextField
            icon={noteIcon}
            hint={`${t('attendance.excuseNoteHint')} (${t('Optional')})`}
            value={entry?.notes ?? record?.notes ?? ''}
            isDisabled={isDisabled}
            onChange={notes => marks.enter(id, {notes})}
          />
        ) : null}
      </SurfaceCard>
    </HighlightFrame>
  )
}

/** Says that there is an excuse, and opens it. */
function ExcuseFold({excuse, name}: {excuse: AbsenceExcuse; name: string}) {
  const texts = useTexts()
  const {t} = texts
  const colors = useColors()
  const [isOpen, setIsOpen] = useState(false)
  const amber = colors.asText(colors.amber)
  const days = dateRangeText(excuse, texts)
  const {label, color, icon} = excuseStatusLook(excuse.status)
  return (
    <View style={stacked.small}>
      <Pressable
        aria-expanded={isOpen}
        label={`${name}: ${t('attendance.hasExcuse')}`}
        onPress={() => setIsOpen(!isOpen)}
        style={[beside.small, {minHeight: 44}]}
      >
        <Icon icon={firstAidKitIcon} size={18} color={amber} />
        <Text variant="label" weight="medium" color={amber} grow>
          {t('attendance.hasExcuse')}
        </Text>
        <Text variant="label" tone="accent">
          {t(isOpen ? 'Hide' : 'View')}
        </Text>
        <Icon icon={isOpen ? caretUpIcon : caretDownIcon} size={16} color={colors.asText(colors.brand)} />
      </Pressable>
      {isOpen ? (
        <View
          style={{
            gap: space.small,
            padding: space.medium,
            borderRadius: corners.medium,
            backgroundColor: withOpacity(colors.amber, 0.08),
          }}
        >
          <WrittenText text={excuse.reason || '—'} />
          <View style={wrapped.small}>
            <StatusChip label={t(label)} color={color} icon={icon} />
            {days ? (
              <Text variant="caption" tone="muted">
                {days}
              </Text>
            ) : null}
          </View>
        </View>
      ) : null}
    </View>
  )
}
