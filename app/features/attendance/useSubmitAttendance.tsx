import {Button} from '#/components/Button'
import {DialogBody} from '#/components/floating/DialogBody'
import {openDialog} from '#/components/floating/openSheet'
import {showAppSnackbar} from '#/components/floating/snackbar'
import {formatDayMonthYear, parseIsoDate, weekdayLabel} from '#/components/format/dates'
import {useToday} from '#/components/format/useNow'
import {saveOnce} from '#/components/saveOnce'
import {showUnsavedRowsDialog} from '#/components/showUnsavedRowsDialog'
import {Text} from '#/components/Text'
import {TintedNoticeRow} from '#/components/TintedNoticeRow'
import {AttendanceBloc} from '#/features/attendance/AttendanceBloc'
import {MarkEntriesCubit} from '#/features/attendance/MarkEntriesCubit'
import type {AttendanceMark} from '#/features/attendance/records'
import {calendarBlankIcon} from '#/icons/calendarBlankIcon'
import {warningIcon} from '#/icons/warningIcon'
import {type StudentSummary, studentDisplayName} from '#/school/students/records'
import {isRefusal} from '#/session/AppException'
import {useTexts} from '#/shell/texts/useTexts'
import {useColors} from '#/shell/theme/useColors'
import {useHolder, usePage} from '#/state/useHolder'

interface Submission {
  readonly section: {readonly id: string} | undefined
  readonly date: string
  readonly students: readonly StudentSummary[]
  readonly changes: readonly AttendanceMark[]
  /** The number of marked students. */
  readonly marked: number
  /** Answers with the students whose mark was not stored. */
  readonly send: (save: () => Promise<readonly string[]>) => Promise<readonly string[]>
}

/** Sends a class's marks once the user has confirmed, and names students whose mark was not stored. */
export function useSubmitAttendance({
  section,
  date,
  students,
  changes,
  marked,
  send,
}: Submission): () => void {
  const {t} = useTexts()
  const page = usePage()
  const attendance = useHolder(AttendanceBloc)
  const entries = useHolder(MarkEntriesCubit)

  async function submit(sectionId: string, sent: readonly AttendanceMark[]): Promise<void> {
    const rest = new Set([...entries.state.entries].flatMap(([id, {isOfRest}]) => (isOfRest ? id : [])))
    const saving = send(() => attendance.submitAttendance(sectionId, date, sent, rest))
    saving.catch(error => entries.noteFailure(isRefusal(error)))
    const unsaved = await saving
    entries.keep(unsaved)
    if (unsaved.length === 0) return showAppSnackbar(t('Attendance submitted successfully'), 'success')
    // Those students may have left the class.
    void attendance.reload('students')
    const names = new Map(students.map(student => [student.user_id, studentDisplayName(student)]))
    const isRetried = await showUnsavedRowsDialog(page, {
      title: t('attendance.unsavedTitle'),
      body: t('attendance.unsavedBody', {count: unsaved.length}),
      names: unsaved.map(id => names.get(id) ?? id),
      retryLabel: t('attendance.unsavedRetry'),
    })
    if (isRetried)
      await submit(
        sectionId,
        sent.filter(({student_user_id: id}) => unsaved.includes(id)),
      )
  }

  return () => {
    if (!section) return showAppSnackbar(t('Select section'), 'warning')
    if (marked === 0) return showAppSnackbar(t('Please fill in all fields'), 'warning')
    if (changes.length === 0) return showAppSnackbar(t('attendance.noChanges'))
    void saveOnce('attendance-submit', undefined, async () => {
      const isConfirmed = await openDialog<boolean>(page, close => (
        <SubmitQuestion date={date} unmarked={students.length - marked} onAnswer={close} />
      ))
      if (isConfirmed) await submit(section.id, changes)
    })
  }
}

interface SubmitQuestionProps {
  date: string
  /** The number of students without a mark. */
  unmarked: number
  onAnswer: (isConfirmed: boolean) => void
}

function SubmitQuestion({date, unmarked, onAnswer}: SubmitQuestionProps) {
  const texts = useTexts()
  const {t} = texts
  const today = useToday()
  const day = parseIsoDate(date)!
  const colors = useColors()
  return (
    <DialogBody
      buttons={
        <>
          <Button look="plain" label={t('Cancel')} onPress={() => onAnswer(false)} />
          <Button label={t('Submit')} onPress={() => onAnswer(true)} />
        </>
      }
    >
      <Text role="heading" variant="title">
        {t('Submit Attendance')}
      </Text>
      <Text tone="muted">{t('Are you sure you want to submit attendance for this class?')}</Text>
      {/* A class from yesterday looks like today's. */}
      {date === today ? null : (
        <TintedNoticeRow
          icon={calendarBlankIcon}
          color={colors.amber}
          text={`${weekdayLabel(day, texts)} ${formatDayMonthYear(day, texts.language)}`}
        />
      )}
      {unmarked > 0 ? (
        <TintedNoticeRow
          icon={warningIcon}
          color={colors.amber}
          text={t('attendance.unmarkedWarning', {count: unmarked})}
        />
      ) : null}
    </DialogBody>
  )
}
