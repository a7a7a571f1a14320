import {useState} from 'react'
import {ScrollView, View} from 'react-native'
import {EmptyListView} from '#/components/EmptyListView'
import {ErrorNotice} from '#/components/ErrorNotice'
import {ErrorView} from '#/components/ErrorView'
import {useLoadingOverlay} from '#/components/floating/loadingOverlay'
import {useToday} from '#/components/format/useNow'
import {Screen} from '#/components/Screen'
import {SelectionField} from '#/components/SelectionField'
import {SkeletonList} from '#/components/SkeletonList'
import {pagePaddingWithBottomSpace, useScreenSize} from '#/components/screenSize'
import {TintedNoticeRow} from '#/components/TintedNoticeRow'
import {useKeepUnsentEntries, useUnsentEntries} from '#/components/unsentEntries'
import {askToDiscard, useAskBeforeLeaving} from '#/components/useAskBeforeLeaving'
import type {SectionChoice} from '#/features/academic/records'
import {gradeSectionLabel} from '#/features/academic/sectionLabel'
import {showSectionPickerSheet} from '#/features/academic/showSectionPickerSheet'
import {AttendanceBloc} from '#/features/attendance/AttendanceBloc'
import {ClassHeader} from '#/features/attendance/ClassHeader'
import {DayButton} from '#/features/attendance/DayButton'
import {MarkEntriesCubit} from '#/features/attendance/MarkEntriesCubit'
import {changedMarks, statusOf} from '#/features/attendance/marking'
import {StudentMarkCard} from '#/features/attendance/StudentMarkCard'
import {SubmitBar} from '#/features/attendance/SubmitBar'
import {unsentMarks} from '#/features/attendance/unsentMarks'
import {useSubmitAttendance} from '#/features/attendance/useSubmitAttendance'
import {chalkboardTeacherIcon} from '#/icons/chalkboardTeacherIcon'
import {infoIcon} from '#/icons/infoIcon'
import {usersIcon} from '#/icons/usersIcon'
import {hasPermission} from '#/session/permissions'
import {useSession} from '#/session/useSession'
import {useTexts} from '#/shell/texts/useTexts'
import {useColors} from '#/shell/theme/useColors'
import {useHolder, useHolderState, useLoad, usePage} from '#/state/useHolder'
import {useLoads} from '#/state/useLoads'

/** Takes the attendance of one section for one day. */
export function MarkAttendanceScreen() {
  const {t} = useTexts()
  const colors = useColors()
  const page = usePage()
  const today = useToday()
  const padding = pagePaddingWithBottomSpace(useScreenSize())
  const attendance = useHolder(AttendanceBloc)
  const marks = useHolder(MarkEntriesCubit)
  const {students, records, excuses, saving} = useHolderState(attendance)
  const {entries} = useHolderState(marks)
  const unsent = useUnsentEntries(unsentMarks, marks)
  const [section, setSection] = useState<SectionChoice | undefined>(unsent?.section)
  const [pickedDay, setPickedDay] = useState(unsent?.date === today ? undefined : unsent?.date)
  // Without a picked day it is today, and tomorrow the next one; a class that is being marked keeps its day.
  const [usualDay, setUsualDay] = useState(today)
  if (usualDay !== today && entries.size === 0) setUsualDay(today)
  const date = pickedDay ?? usualDay
  useKeepUnsentEntries(unsentMarks, marks, section && {section, date}, () => attendance.state.saving)
  useLoadingOverlay(saving)

  useLoad(() => section && attendance.loadSectionStudents(section.id), [section?.id])
  useLoad(() => {
    if (!section) return
    const day = {section_id: section.id, date_from: date, date_to: date}
    void attendance.loadAttendance(day, {forMarking: true})
    void attendance.loadSectionExcuses(section.id, date)
  }, [section?.id, date])

  const {status, error, reload} = useLoads(attendance, 'students', 'records')
  // An excuse that came later would change what a letter under the finger means.
  const isReady = useHolderState(
    attendance,
    state =>
      attendance.has('students') &&
      attendance.has('records') &&
      (attendance.has('excuses') || state.loads.excuses?.status === 'failure'),
  )
  const byStudent = new Map(records.items.map(record => [record.student_user_id, record]))
  const ids = students.map(({user_id}) => user_id)
  const statuses = ids.flatMap(id => statusOf(id, byStudent, entries) ?? [])
  const changes = isReady ? changedMarks(ids, byStudent, entries) : []
  useAskBeforeLeaving(changes.length > 0, undefined, saving)
  const submit = useSubmitAttendance({section, date, students, changes, marked: statuses.length})
  const mayRecord = hasPermission(useSession(), 'ATTENDANCE_RECORD')

  const change = async (action: () => void) => {
    if (changes.length > 0 && !(await askToDiscard(page))) return
    marks.clear()
    action()
  }
  const pickSection = async () => {
    const picked = await showSectionPickerSheet(page)
    if (picked && picked.id !== section?.id) await change(() => setSection(picked))
  }

  const roster = () => {
    if (!isReady) {
      const hasFailed = status === 'failure'
      return hasFailed ? (
        <ErrorView error={error} onRetry={reload} />
      ) : (
        <SkeletonList count={6} itemHeight={76} />
      )
    }
    if (students.length === 0)
      return <EmptyListView icon={usersIcon} message={t('No students in this section')} />
    const isUnmarked = (id: string) => !statusOf(id, byStudent, entries) && !excuses.has(id)
    return (
      <>
        {status === 'failure' ? <ErrorNotice error={error} onRetry={() => void reload()} /> : null}
        {records.items.length > 0 ? (
          <TintedNoticeRow
            icon={infoIcon}
            color={colors.amber}
            text={t('Attendance already recorded for this date')}
          />
        ) : null}
        <ClassHeader
          count={students.length}
          marked={statuses.length}
          onMarkRest={
            mayRecord && ids.some(isUnmarked) ? () => marks.enterRest(ids.filter(isUnmarked)) : undefined
          }
        />
        <View style={{gap: 8}}>
          {students.map(student => (
            <StudentMarkCard
              key={`${student.id} ${date}`}
              student={student}
              record={byStudent.get(student.user_id)}
              excuse={excuses.get(student.user_id)}
              isDisabled={!mayRecord}
            />
          ))}
        </View>
      </>
    )
  }

  return (
    <Screen title={t('Mark Attendance')}>
      <ScrollView
        keyboardShouldPersistTaps="handled"
        contentContainerStyle={[padding, {paddingTop: 12, paddingBottom: 24, gap: 12, flexGrow: 1}]}
      >
        <View style={{flexDirection: 'row', flexWrap: 'wrap', gap: 12}}>
          <View style={{flexGrow: 3, flexShrink: 1, flexBasis: 170}}>
            <SelectionField
              icon={chalkboardTeacherIcon}
              hint={t('Select section')}
              value={section && gradeSectionLabel(section)}
              onPress={() => void pickSection()}
            />
          </View>
          <View style={{flexGrow: 2, flexBasis: 130}}>
            <DayButton
              value={date}
              today={today}
              onPick={day => void change(() => setPickedDay(day === today ? undefined : day))}
            />
          </View>
        </View>
        {section ? (
          roster()
        ) : (
          <EmptyListView
            icon={chalkboardTeacherIcon}
            message={t('Select section')}
            detail={t('Choose a class section to see its students')}
          />
        )}
      </ScrollView>
      {section && mayRecord ? (
        <SubmitBar statuses={statuses} isSaving={saving} isDisabled={!isReady} onSubmit={submit} />
      ) : null}
    </Screen>
  )
}
