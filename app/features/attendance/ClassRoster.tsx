import {useState} from 'react'
import {View} from 'react-native'
import {EmptyListView} from '#/components/EmptyListView'
import {ErrorNotice} from '#/components/ErrorNotice'
import {ErrorView} from '#/components/ErrorView'
import {SkeletonList} from '#/components/SkeletonList'
import {TintedNoticeRow} from '#/components/TintedNoticeRow'
import {useDrawnCount} from '#/components/useDrawnCount'
import {AttendanceBloc} from '#/features/attendance/AttendanceBloc'
import {ClassHeader} from '#/features/attendance/ClassHeader'
import {MarkEntriesCubit} from '#/features/attendance/MarkEntriesCubit'
import {statusOf} from '#/features/attendance/marking'
import {StudentMarkCard} from '#/features/attendance/StudentMarkCard'
import type {MarkedClass} from '#/features/attendance/useMarkedClass'
import {infoIcon} from '#/icons/infoIcon'
import {usersIcon} from '#/icons/usersIcon'
import {say} from '#/platform/spoken'
import {openStudentsOf} from '#/school/academic/openStudentsOf'
import {studentDisplayName} from '#/school/students/records'
import {sharedNames} from '#/school/students/sharedNames'
import {hasPermission} from '#/session/permissions'
import {useSession} from '#/session/useSession'
import {useTexts} from '#/shell/texts/useTexts'
import {stacked} from '#/shell/theme/layouts'
import {useColors} from '#/shell/theme/useColors'
import {useHolder, useHolderState} from '#/state/useHolder'
import {useLoads} from '#/state/useLoads'

interface ClassRosterProps {
  marked: MarkedClass
  mayRecord: boolean
}

/** The students of the class, each with their mark of the day. */
export function ClassRoster({marked, mayRecord}: ClassRosterProps) {
  const {t} = useTexts()
  const attendance = useHolder(AttendanceBloc)
  const {students} = useHolderState(attendance)
  const {status, error, reload} = useLoads(attendance, 'students', 'records')
  const mayAdd = hasPermission(useSession(), 'STUDENT_CREATE')

  if (!marked.isReady) {
    return status === 'failure' ? (
      <ErrorView error={error} onRetry={reload} />
    ) : (
      <SkeletonList count={6} itemHeight={76} />
    )
  }
  if (students.length === 0) {
    const addSome = async () => {
      if (marked.section) await openStudentsOf(marked.section)
      void attendance.reload('students')
    }
    return (
      <EmptyListView
        icon={usersIcon}
        message={t('No students in this section')}
        actionLabel={t('Add Student')}
        onAction={mayAdd ? () => void addSome() : undefined}
      />
    )
  }
  return (
    <>
      <RecordedNotice key={`notice ${marked.section?.id} ${marked.date} ${marked.isSent}`} />
      <Progress marked={marked} mayRecord={mayRecord} />
      <StudentCards key={`${marked.section?.id} ${marked.date}`} marked={marked} mayRecord={mayRecord} />
      {/* Above the students it would push the next one's buttons from under the finger. */}
      {status === 'failure' ? <ErrorNotice error={error} onRetry={() => void reload()} /> : null}
    </>
  )
}

/**
 * Shown as it was when the class was opened or sent. A change while the class is being marked would push the next
 * student's buttons from under the finger.
 */
function RecordedNotice() {
  const {t} = useTexts()
  const colors = useColors()
  const attendance = useHolder(AttendanceBloc)
  const [isRecorded] = useState(() => attendance.state.records.items.length > 0)
  if (!isRecorded) return null
  return (
    <TintedNoticeRow
      icon={infoIcon}
      color={colors.amber}
      text={t('Attendance already recorded for this date')}
    />
  )
}

/** The first students are drawn at once; on an old phone a whole class takes a second. */
function StudentCards({marked, mayRecord}: ClassRosterProps) {
  const {students, excuses} = useHolderState(useHolder(AttendanceBloc))
  const drawn = useDrawnCount(students.length, 4)
  const shared = sharedNames(
    students.map(student => ({id: student.user_id, name: studentDisplayName(student)})),
  )
  return (
    <View style={stacked.small}>
      {students.slice(0, drawn).map(student => (
        <StudentMarkCard
          key={student.id}
          student={student}
          isNamesake={shared.has(studentDisplayName(student))}
          record={marked.byStudent.get(student.user_id)}
          excuse={excuses.get(student.user_id)}
          isDisabled={!mayRecord}
        />
      ))}
    </View>
  )
}

/** The number of marked students, and the button that marks all others as present. */
function Progress({marked: {byStudent, statuses}, mayRecord}: ClassRosterProps) {
  const {t} = useTexts()
  const marks = useHolder(MarkEntriesCubit)
  const {entries} = useHolderState(marks)
  const attendance = useHolder(AttendanceBloc)
  const {students, excuses, loads} = useHolderState(attendance)
  const rest = students
    .map(({user_id}) => user_id)
    .filter(id => !statusOf(id, byStudent, entries) && !excuses.has(id))
  const markRest = () => {
    marks.enterRest(rest)
    say(t('attendance.markRest'))
    // Students with an excuse are not marked as present, so the excuses are needed.
    if (loads.excuses?.status === 'failure') void attendance.reload('excuses')
  }
  return (
    <ClassHeader
      count={students.length}
      marked={statuses.length}
      onMarkRest={mayRecord && rest.length > 0 ? markRest : undefined}
    />
  )
}
