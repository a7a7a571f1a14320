import {type ReactElement, useState} from 'react'
import {View} from 'react-native'
import {Button} from '#/components/Button'
import {EmptyListView} from '#/components/EmptyListView'
import {FilterPill} from '#/components/FilterPill'
import {useLoadingOverlay} from '#/components/floating/loadingOverlay'
import {normalizeArabicSearchText} from '#/components/format/normalizeArabicSearchText'
import {HolderList} from '#/components/HolderList'
import {Icon, type IconShape} from '#/components/Icon'
import {Screen} from '#/components/Screen'
import {SearchBar} from '#/components/SearchBar'
import {SegmentedChoice} from '#/components/SegmentedChoice'
import {SelectionField} from '#/components/SelectionField'
import {SkeletonBox} from '#/components/SkeletonBox'
import {SurfaceCard} from '#/components/SurfaceCard'
import {Text} from '#/components/Text'
import {AttendanceBloc} from '#/features/attendance/AttendanceBloc'
import {AttendanceRecordTile} from '#/features/attendance/AttendanceRecordTile'
import {AttendanceSummaryCard} from '#/features/attendance/AttendanceSummaryCard'
import {calendarXIcon} from '#/icons/calendarXIcon'
import {chalkboardTeacherIcon} from '#/icons/chalkboardTeacherIcon'
import {checkCircleIcon} from '#/icons/checkCircleIcon'
import {clockIcon} from '#/icons/clockIcon'
import {firstAidKitIcon} from '#/icons/firstAidKitIcon'
import {infoIcon} from '#/icons/infoIcon'
import {listDashesIcon} from '#/icons/listDashesIcon'
import {xCircleIcon} from '#/icons/xCircleIcon'
import type {SectionChoice} from '#/school/academic/records'
import {gradeSectionLabel} from '#/school/academic/sectionLabel'
import {showSectionPickerSheet} from '#/school/academic/showSectionPickerSheet'
import {useEffectivePeriod} from '#/school/academic/useEffectivePeriod'
import {useSectionLabels} from '#/school/academic/useSectionLabels'
import {statusColor} from '#/school/attendance/statusLooks'
import {useNumbersOfNamesakes} from '#/school/students/useNumbersOfNamesakes'
import {studentNameOf} from '#/session/studentNameOf'
import type {ScreenProps} from '#/shell/router/Route'
import {Router} from '#/shell/router/Router'
import {service} from '#/shell/service'
import type {TextKey} from '#/shell/texts/Texts'
import {useTexts} from '#/shell/texts/useTexts'
import {beside, stacked, wrapped} from '#/shell/theme/layouts'
import {space} from '#/shell/theme/measures'
import {useColors} from '#/shell/theme/useColors'
import {useHolder, useHolderState, useLoad, usePage} from '#/state/useHolder'

/** The student or the section whose history is shown. */
export interface AttendanceHistoryExtra {
  readonly sectionId?: string | undefined
  readonly studentUserId?: string | undefined
  readonly studentName?: string | undefined
}

export function AttendanceHistoryScreen({extra = {}}: ScreenProps<AttendanceHistoryExtra | undefined>) {
  const {studentUserId, studentName, sectionId} = extra
  return studentUserId ? (
    <StudentHistory studentUserId={studentUserId} studentName={studentName} />
  ) : (
    <SectionHistory sectionId={sectionId} />
  )
}

function StudentHistory({
  studentUserId: student_user_id,
  studentName,
}: {
  studentUserId: string
  studentName: string | undefined
}) {
  const {t} = useTexts()
  const attendance = useHolder(AttendanceBloc)
  const {period, kind, choose} = useEffectivePeriod()
  const [status, setStatus] = useState<string>()
  useLoad(() => {
    if (!period) return
    const range = period.range && {date_from: period.range.from, date_to: period.range.to}
    void attendance.loadAttendance({student_user_id, ...range})
    void attendance.loadAttendanceSummary({student_user_id, ...range})
  }, [student_user_id, period])
  // A notification opens the page without a name, but the records have it.
  const name = useHolderState(
    attendance,
    ({records: {items}}) => studentName ?? (items[0] && studentNameOf(items[0])),
  )
  const openExcuses = () =>
    service(Router).push('/supervisor/excuses', {studentUserId: student_user_id, studentName: name})
  return (
    <Screen title={[t('Attendance'), name].filter(Boolean).join(' — ')} tabTitle={t('Attendance')}>
      <Records
        status={status}
        isOfOneStudent
        intro={
          <View style={{gap: space.medium, paddingBottom: space.medium}}>
            <SurfaceCard style={stacked.medium}>
              <Text role="heading" variant="subtitle">
                {t('Attendance Rate')}
              </Text>
              <SegmentedChoice
                label={t('Attendance Rate')}
                options={[
                  {value: 'term', label: t('attendance.termToggle')},
                  {value: 'year', label: t('attendance.yearToggle')},
                ]}
                value={kind}
                onChange={choose}
              />
              <Summary />
            </SurfaceCard>
            <Button look="tinted" icon={firstAidKitIcon} label={t('Absence Excuses')} onPress={openExcuses} />
            <View style={wrapped.small}>
              <StatusPills value={status} onChange={setStatus} />
            </View>
          </View>
        }
      />
    </Screen>
  )
}

/** The student's figures, or the button that loads them again. */
function Summary() {
  const {t} = useTexts()
  const colors = useColors()
  const attendance = useHolder(AttendanceBloc)
  const {summary} = useHolderState(attendance)
  if (!summary) {
    return (
      <View style={stacked.small}>
        <SkeletonBox height={44} />
        <SkeletonBox height={56} />
      </View>
    )
  }
  if (summary.total > 0) return <AttendanceSummaryCard summary={summary} />
  return (
    <View style={beside.small}>
      <Icon icon={calendarXIcon} color={colors.asText(colors.mutedText)} />
      <Text tone="muted">{t('No attendance records')}</Text>
    </View>
  )
}

function SectionHistory({sectionId: openedId}: {sectionId: string | undefined}) {
  const {t} = useTexts()
  const page = usePage()
  const attendance = useHolder(AttendanceBloc)
  const [picked, setPicked] = useState<SectionChoice>()
  const sectionId = picked?.id ?? openedId
  const labels = useSectionLabels()
  const [status, setStatus] = useState<string>()
  const [search, setSearch] = useState('')
  useLoad(() => sectionId && attendance.loadAttendance({section_id: sectionId}), [sectionId])
  const pick = async () => {
    const section = await showSectionPickerSheet(page)
    if (!section || section.id === sectionId) return
    setPicked(section)
    setStatus(undefined)
  }
  return (
    <Screen title={t('Attendance History')}>
      {sectionId ? (
        <>
          <SearchBar
            hint={t('Search students...')}
            onSearch={setSearch}
            filters={<StatusPills value={status} onChange={setStatus} />}
          >
            <SelectionField
              icon={chalkboardTeacherIcon}
              hint={t('Select section')}
              value={picked ? gradeSectionLabel(picked) : labels.get(sectionId)}
              onPress={() => void pick()}
            />
          </SearchBar>
          <Records status={status} search={search} />
        </>
      ) : (
        <EmptyListView
          icon={chalkboardTeacherIcon}
          message={t('attendance.history.pick')}
          actionLabel={t('Select section')}
          onAction={() => void pick()}
        />
      )}
    </Screen>
  )
}

interface RecordsProps {
  status: string | undefined
  search?: string
  isOfOneStudent?: boolean
  intro?: ReactElement | undefined
}

function Records({status, search = '', isOfOneStudent = false, intro}: RecordsProps) {
  const {t} = useTexts()
  const attendance = useHolder(AttendanceBloc)
  useLoadingOverlay(useHolderState(attendance, state => state.saving))
  const numberOf = useNumbersOfNamesakes(useHolderState(attendance, state => state.records.items))
  const wanted = normalizeArabicSearchText(search)
  return (
    <HolderList
      holder={attendance}
      part="records"
      extras={isOfOneStudent ? ['summary'] : []}
      rowHeight={80}
      intro={intro}
      select={records =>
        records.filter(
          record =>
            (!status || record.status === status) &&
            normalizeArabicSearchText(studentNameOf(record)).includes(wanted),
        )
      }
      siftedBy={`${status} ${search}`}
      nameOf={record => [studentNameOf(record), numberOf(record), record.date].filter(Boolean).join(', ')}
      empty={{icon: calendarXIcon, message: t('No attendance records')}}
      row={record => (
        <AttendanceRecordTile
          record={record}
          studentNumber={numberOf(record)}
          isOfOneStudent={isOfOneStudent}
        />
      )}
    />
  )
}

const pills: readonly (readonly [status: string | undefined, label: TextKey, icon: IconShape])[] = [
  [undefined, 'All', listDashesIcon],
  ['PRESENT', 'Present', checkCircleIcon],
  ['LATE', 'Late', clockIcon],
  ['EXCUSED_ABSENCE', 'Excused', infoIcon],
  ['UNEXCUSED_ABSENCE', 'Absent', xCircleIcon],
]

function StatusPills({
  value,
  onChange,
}: {
  value: string | undefined
  onChange: (status: string | undefined) => void
}) {
  const {t} = useTexts()
  const colors = useColors()
  return pills.map(([status, label, icon]) => (
    <FilterPill
      key={label}
      icon={icon}
      color={status && statusColor(status, colors)}
      label={t(label)}
      isSelected={status === value}
      onPress={() => onChange(status)}
    />
  ))
}
