import {useEffect, useState} from 'react'
import {schoolToday} from '#/components/format/dates'
import {useToday} from '#/components/format/useNow'
import {askToDiscard, useAskBeforeLeaving} from '#/components/useAskBeforeLeaving'
import {useRefreshWhenShownAgain} from '#/components/useRefreshWhenShownAgain'
import {useUnsentEntries} from '#/components/useUnsentEntries'
import {AttendanceBloc} from '#/features/attendance/AttendanceBloc'
import {MarkEntriesCubit} from '#/features/attendance/MarkEntriesCubit'
import {changedMarks, statusOf} from '#/features/attendance/marking'
import {type KeptClass, unsentMarks} from '#/features/attendance/unsentMarks'
import {useSubmitAttendance} from '#/features/attendance/useSubmitAttendance'
import type {SectionChoice} from '#/school/academic/records'
import {showSectionPickerSheet} from '#/school/academic/showSectionPickerSheet'
import {useTexts} from '#/shell/texts/useTexts'
import {useHasWaited} from '#/state/useHasWaited'
import {useHolder, useHolderState, useLoad, usePage} from '#/state/useHolder'

export type MarkedClass = ReturnType<typeof useMarkedClass>

/** The section and the day on the page, and their marks so far. */
export function useMarkedClass() {
  const {t} = useTexts()
  const page = usePage()
  const attendance = useHolder(AttendanceBloc)
  const marks = useHolder(MarkEntriesCubit)
  const {students, records, excuses, saving} = useHolderState(attendance)
  const {entries, isOverdue} = useHolderState(marks)
  // Today's unsent marks open by themselves. Those of an earlier day would be taken for today's: they wait in the list.
  const [unsent] = useState(() => unsentMarks.list().find(({place}) => place.date === schoolToday())?.place)
  const [section, setSection] = useState<SectionChoice | undefined>(unsent?.section)
  const [date, setDate] = useMarkedDay(entries.size > 0)
  useLoadClass(section?.id, date)

  const isThere = useHolderState(attendance, () => attendance.has('students') && attendance.has('records'))
  const hasExcuses = useHolderState(
    attendance,
    ({loads}) => attendance.has('excuses') || loads.excuses?.status === 'failure',
  )
  // An excuse that came later would change a button under the finger; but a class does not wait for long.
  const hasWaited = useHasWaited(isThere && !hasExcuses, 3)
  const isReady = isThere && (hasExcuses || hasWaited)
  const byStudent = new Map(records.items.map(record => [record.student_user_id, record]))
  useEffect(() => {
    if (isReady) marks.forgetSettled(byStudent, excuses)
  }, [isReady, records, excuses, entries])
  const ids = students.map(({user_id}) => user_id)
  const statuses = ids.flatMap(id => statusOf(id, byStudent, entries) ?? [])
  const changes = isReady ? changedMarks(ids, byStudent, entries) : []
  // A class that could not be sent waits for a better network, while its teacher goes on to the next.
  const isForLater = isOverdue && !(isReady && changes.length === 0)
  const question = isForLater
    ? {
        title: t('form.discard.title'),
        message: t('attendance.staysHere'),
        confirmLabel: t('form.keepAndLeave'),
        isDestructive: false,
      }
    : undefined
  const {send, leave, giveUp} = useUnsentEntries({
    unsent: unsentMarks,
    holder: marks,
    place: section && {section: nameOfClass(section), date},
    reload: () => void attendance.reload('records'),
    isForLater,
    isUnsaved: () => !isReady || changes.length > 0,
  })
  useAskBeforeLeaving(changes.length > 0, {isSaving: saving, question, giveUp})
  const submit = useSubmitAttendance({
    section,
    date,
    students,
    changes,
    marked: statuses.length,
    send,
  })

  const change = async (action: () => void) => {
    if (changes.length > 0 && !(await askToDiscard(page, question))) return
    leave()
    action()
  }
  const pickSection = async () => {
    const picked = await showSectionPickerSheet(page)
    if (picked && picked.id !== section?.id) await change(() => setSection(picked))
  }
  const pickDay = (day: string) => void change(() => setDate(day))
  const openKept = (kept: KeptClass) =>
    void change(() => {
      setSection(kept.section)
      setDate(kept.date)
    })
  const isSent = isReady && statuses.length > 0 && changes.length === 0
  return {section, date, isReady, isSent, byStudent, statuses, submit, pickSection, pickDay, openKept}
}

/** Other fields of the section may change, such as its number of students. */
const nameOfClass = ({id, name, grade}: SectionChoice): SectionChoice => ({id, name, ...(grade && {grade})})

/** Until a day is picked it is today, and tomorrow the next one; a class that is being marked keeps its day. */
function useMarkedDay(isMarking: boolean) {
  const today = useToday()
  const [picked, setPicked] = useState<string>()
  const [usual, setUsual] = useState(today)
  if (usual !== today && !isMarking) setUsual(today)
  return [picked ?? usual, (day: string) => setPicked(day === today ? undefined : day)] as const
}

function useLoadClass(sectionId: string | undefined, date: string): void {
  const attendance = useHolder(AttendanceBloc)
  useLoad(() => sectionId && attendance.loadSectionStudents(sectionId), [sectionId])
  useLoad(() => {
    if (!sectionId) return
    const day = {section_id: sectionId, date_from: date, date_to: date}
    void attendance.loadAttendance(day, {forMarking: true})
    void attendance.loadSectionExcuses(sectionId, date)
  }, [sectionId, date])
  // Nobody is told of marks that they have sent themselves, from another window or device.
  useRefreshWhenShownAgain(() => void attendance.reload('records'))
}
