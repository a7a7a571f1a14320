import {useState} from 'react'
import {parseIsoDate} from '#/components/format/dates'
import {useToday} from '#/components/format/useNow'
import {sectionLabel} from '#/school/academic/sectionLabel'
import {showSectionPickerSheet} from '#/school/academic/showSectionPickerSheet'
import {indexOfTodayOrNext, timetableDaysWith, weekDaysForTimetable} from '#/school/timetable/schoolWeek'
import {TimetableBloc} from '#/school/timetable/TimetableBloc'
import {hasPermission} from '#/session/permissions'
import {isCurrentUserTeacher} from '#/session/SessionState'
import {useLoadOfYear} from '#/session/useLoadOfYear'
import {useSession} from '#/session/useSession'
import type {Pages} from '#/shell/router/Pages'
import {useHolder, useHolderState, usePage} from '#/state/useHolder'
import {useSame} from '#/state/useSame'

export type ShownTimetable = ReturnType<typeof useShownTimetable>

/** The timetable's section, term and day: the page's argument, and the user's choices since. */
export function useShownTimetable(extra: Pages['/supervisor/timetable']) {
  const page = usePage()
  const session = useSession()
  const timetable = useHolder(TimetableBloc)
  const {slots} = useHolderState(timetable)
  const [section, setSection] = useState(() =>
    extra?.sectionId
      ? {id: extra.sectionId, label: extra.sectionName ?? '', gradeId: extra.gradeId}
      : undefined,
  )
  const [chosenTerm, setTermId] = useState(extra?.termId)
  const [chosenDay, setDay] = useState<string>()
  const [classId, setClassId] = useState<string>()

  const {teacherAssignments, teacherAssignmentsLoaded} = session
  const isTeachers = !section && isCurrentUserTeacher(session)
  const classes = new Map(teacherAssignments.map(assignment => [assignment.section_id, assignment.section]))
  const sectionIds = useSame(section ? [section.id] : [...classes.keys()])
  const isKnown = section !== undefined || (isTeachers && teacherAssignmentsLoaded)
  const termId = chosenTerm ?? session.currentTermId
  useLoadOfYear(
    () => isKnown && timetable.loadTimetableSlots(sectionIds, termId),
    [isKnown, sectionIds, termId],
  )

  const days = timetableDaysWith(
    session,
    slots.map(({day_of_week}) => day_of_week),
  )
  const schoolDays = weekDaysForTimetable(session)
  const weekday = parseIsoDate(useToday())!.getDay()
  const today = schoolDays[indexOfTodayOrNext(schoolDays, weekday)]!.name
  const mayChange = hasPermission(session, 'SCHEDULE_MANAGE')
  const pickSection = async () => {
    const picked = await showSectionPickerSheet(page)
    if (picked) setSection({id: picked.id, label: sectionLabel(picked), gradeId: picked.grade?.id})
  }
  return {
    /** All the sections of the signed-in teacher, rather than one. */
    isTeachers,
    section,
    pickSection,
    classes: [...classes.values()].map(found => ({id: found.id, label: sectionLabel(found)})),
    /** The teacher's chosen section; without it, all. */
    classId,
    setClassId,
    termId,
    setTermId,
    days,
    day: days.includes(chosenDay ?? '') ? chosenDay! : today,
    setDay,
    mayChange,
    canAdd: mayChange && section !== undefined,
  }
}
