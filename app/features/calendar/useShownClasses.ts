import {useEffect, useState} from 'react'
import {sectionLabel} from '#/school/academic/sectionLabel'
import {showSectionPickerSheet} from '#/school/academic/showSectionPickerSheet'
import {type ScheduleSlotEntry, TimetableBloc} from '#/school/timetable/TimetableBloc'
import {currentUserRole, type SessionState} from '#/session/SessionState'
import {useLoadOfYear} from '#/session/useLoadOfYear'
import {useSession} from '#/session/useSession'
import {mayOpen} from '#/shell/mayOpen'
import {useIsShown} from '#/shell/router/shown'
import {useHolder, useHolderState, usePage} from '#/state/useHolder'
import {type Loads, useLoads} from '#/state/useLoads'
import {useSame} from '#/state/useSame'

export interface CalendarSection {
  readonly id: string
  readonly label: string | undefined
}

export interface ShownClasses {
  /** Only teachers can look at their own lessons. */
  readonly isTeacher: boolean
  readonly areOwn: boolean
  readonly showOwn: (areOwn: boolean) => void
  readonly section: CalendarSection | undefined
  readonly pickSection: () => Promise<void>
  /** Some supervisors have nothing to do with lessons. */
  readonly mayBeSeen: boolean
  readonly slots: readonly ScheduleSlotEntry[]
  readonly year: SessionState['currentAcademicYear']
  /** How the lessons' loading stands; undefined while none are shown. */
  readonly loads: Loads | undefined
}

/** The lessons in the calendar: a teacher's own, or those of a section that the user picks. */
export function useShownClasses(given: CalendarSection | undefined, givenTerm?: string): ShownClasses {
  const page = usePage()
  const isPageShown = useIsShown()
  const session = useSession()
  const timetable = useHolder(TimetableBloc)
  const {slots} = useHolderState(timetable)
  const role = currentUserRole(session)
  const isTeacher = role === 'teacher'
  const [section, setSection] = useState(given)
  const [areOwn, setAreOwn] = useState(isTeacher && !given)
  const mayBeSeen = mayOpen('/supervisor/timetable', session)

  const pickSection = async () => {
    const picked = await showSectionPickerSheet(page)
    if (!picked) return
    setSection({id: picked.id, label: sectionLabel(picked)})
    setAreOwn(false)
  }
  const showOwn = (own: boolean) => {
    if (own === areOwn) return
    setAreOwn(own)
    if (!own && !section) void pickSection()
  }

  const [isAsked, setIsAsked] = useState(false)
  const mustPick = role === 'supervisor' && !section && mayBeSeen && !isAsked
  useEffect(() => {
    if (!mustPick || !isPageShown) return
    setIsAsked(true)
    void pickSection()
  }, [mustPick, isPageShown])

  const {teacherAssignments, teacherAssignmentsLoaded} = session
  const ownSections = teacherAssignmentsLoaded ? teacherAssignments.map(({section_id}) => section_id) : []
  const sectionIds = useSame(areOwn ? [...new Set(ownSections)] : section ? [section.id] : [])
  const termId = givenTerm ?? session.currentTermId
  const isChosen = areOwn ? teacherAssignmentsLoaded : section !== undefined
  useLoadOfYear(
    () => isChosen && timetable.loadTimetableSlots(sectionIds, termId),
    [isChosen, sectionIds, termId],
  )
  const loads = useLoads(timetable, 'slots')
  return {
    isTeacher,
    areOwn,
    showOwn,
    section,
    pickSection,
    mayBeSeen,
    slots: slots.filter(slot =>
      areOwn ? slot.teacher_user_id === session.user?.id : slot.section_id === section?.id,
    ),
    year: session.currentAcademicYear,
    loads: isChosen ? loads : undefined,
  }
}
