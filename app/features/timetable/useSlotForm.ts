import {useEffect, useState} from 'react'
import {showAppSnackbar, showFieldRequiredWarning, showFieldWarning} from '#/components/floating/snackbar'
import {isolatedRangeText} from '#/components/format/isolatedText'
import {useForm} from '#/components/useForm'
import {takenPeriods} from '#/features/timetable/places'
import type {SlotFormExtra} from '#/features/timetable/routes'
import {SectionTeachersBloc} from '#/features/timetable/SectionTeachersBloc'
import {
  changesOf,
  createInputOf,
  draftOf,
  newSlot,
  nextSlot,
  overlaps,
  problemOf,
  type SlotDraft,
  settled,
  teacherOfSubject,
} from '#/features/timetable/slotForm'
import {useTermsOfYear} from '#/school/academic/useTermsOfYear'
import {subjectCoversTerm} from '#/school/subjects/SubjectItem'
import {SubjectsBloc} from '#/school/subjects/SubjectsBloc'
import {parseBellSchedule} from '#/school/timetable/bellSchedule'
import {
  dayNameLabel,
  indexOfTodayOrNext,
  weekDaysForTimetable,
  weekdayNumber,
} from '#/school/timetable/schoolWeek'
import {type ScheduleSlotEntry, TimetableBloc} from '#/school/timetable/TimetableBloc'
import {fullNameOf} from '#/session/fullNameOf'
import {SessionScopeLoader} from '#/session/SessionScopeLoader'
import {useLeavePage} from '#/session/useLeavePage'
import {useLoadOfYear} from '#/session/useLoadOfYear'
import {useSession} from '#/session/useSession'
import {useReturn} from '#/shell/router/shown'
import {service} from '#/shell/service'
import {useTexts} from '#/shell/texts/useTexts'
import {useHolder, useHolderState, useLoad} from '#/state/useHolder'

export type SlotForm = ReturnType<typeof useSlotForm>

/** The form of a lesson. Values that follow from its fields, or from the loaded lists, are worked out anew. */
export function useSlotForm({sectionId, gradeId, termId, slot, day, slotNumber = 1}: SlotFormExtra) {
  const texts = useTexts()
  const {t} = texts
  const session = useSession()
  const schedule = parseBellSchedule(session.bellSchedule)
  const timetable = useHolder(TimetableBloc)
  const leave = useLeavePage()
  const {slots} = useHolderState(timetable)
  const {subjects} = useHolderState(useHolder(SubjectsBloc))
  const {assignments} = useHolderState(useHolder(SectionTeachersBloc))
  const assignedTeacherIds = (subjectId: string | undefined): readonly string[] => {
    const ofSubject = assignments.filter(({subject_id}) => subject_id === subjectId)
    return [...new Set(ofSubject.map(({teacher_user_id}) => teacher_user_id))]
  }
  const {terms} = useTermsOfYear()

  const [opened] = useState<SlotDraft>(() => {
    if (slot) return draftOf(slot)
    const days = weekDaysForTimetable(session)
    const usualDay = days[indexOfTodayOrNext(days)]!.name
    const isDay = day !== undefined && weekdayNumber(day) >= 0
    return newSlot(termId, isDay ? day : usualDay, Math.min(Math.max(slotNumber, 1), 20))
  })
  const place = slot?.id ?? [sectionId, termId, day, slotNumber].join(' ')
  const form = useForm(['slot-save', place], opened, {
    isNew: !slot,
    shown: slots,
    list: draft => timetable.listSectionSlots(sectionId, draft.termId),
    describe: one => [
      one.subject?.name,
      `${dayNameLabel(one.day_of_week, texts)} · ${isolatedRangeText(one.start_time, one.end_time, '—')}`,
      one.teacher && fullNameOf(one.teacher),
    ],
  })
  const entered = form.fields

  const isTermKnown = slot || terms.length === 0 || terms.some(({id}) => id === entered.termId)
  const shownTerm = isTermKnown ? entered.termId : terms.find(({is_current}) => is_current)?.id
  const taken = takenPeriods(slots, {day: entered.day, termId: shownTerm}, slot?.id)
  const draft = settled({...entered, termId: shownTerm}, taken, schedule, slot && opened)
  const change = (more: Partial<SlotDraft>) => {
    // `draft` has moved the period to one that is free on its day: the next day begins from the entered one.
    const {period, start, end} = more.hasOwnTimes ? draft : entered
    form.change({...draft, period, start, end, ...more})
  }

  useLoad(() => shownTerm && timetable.loadSectionTimetable(sectionId, shownTerm), [sectionId, shownTerm])
  useLoadsOfSlotForm(sectionId, gradeId)
  // A colleague may have changed the bell schedule.
  useLoad(() => service(SessionScopeLoader).reloadSchoolFeatureSettings())

  const changeSubject = (subjectId: string) =>
    change({subjectId, teacherId: teacherOfSubject(assignedTeacherIds(subjectId), draft.teacherId)})
  useEffect(() => {
    // The subject's teachers were not loaded yet when it was chosen.
    if (!slot && draft.subjectId && !draft.teacherId) changeSubject(draft.subjectId)
  }, [assignments, draft.subjectId])

  /** Answers with the lesson as the school has it, or undefined after a problem. */
  async function send(): Promise<ScheduleSlotEntry | undefined> {
    // After a lost answer the lesson may be there already: its period is taken, and the next may have no times.
    const problem = form.isAdded() ? undefined : problemOf(draft, slot, assignedTeacherIds(draft.subjectId))
    if (problem) {
      if ('missing' in problem) showFieldRequiredWarning(t(problem.missing))
      else if (problem.warning === 'slotForm.endBeforeStart') {
        showFieldWarning(t('End Time'), t(problem.warning))
      } else showAppSnackbar(t(problem.warning), 'warning')
      return undefined
    }
    const changes = slot && changesOf(slot, draft)
    const inSection = {section_id: sectionId, term_id: shownTerm!}
    try {
      if (!slot) return await form.add(() => timetable.createScheduleSlot(createInputOf(draft, inSection)))
      return changes ? await timetable.updateScheduleSlot({id: slot.id, ...changes}) : slot
    } catch (error) {
      // Somebody else may have taken the period.
      void timetable.reload('slots')
      throw error
    }
  }

  return {
    draft,
    change,
    /** Without a subject there is no lesson. */
    isReady: !!slot || subjects.some(subject => subjectCoversTerm(subject, shownTerm)),
    taken,
    schedule,
    overlaps: overlaps(draft, slots, slot?.id),
    assignedTeacherIds,
    changeSubject,
    changeTerm(id: string) {
      const subject = subjects.find(({id: subjectId}) => subjectId === draft.subjectId)
      change({termId: id, ...(subject && !subjectCoversTerm(subject, id) && {subjectId: undefined})})
    },
    frame: {...form, hasChanges: slot ? changesOf(slot, draft) !== undefined : form.hasChanges},
    async save() {
      if (await send()) leave()
    },
    async saveAndNext() {
      const saved = await send()
      if (!saved) return
      form.settle(nextSlot(draftOf(saved), taken, schedule))
      showAppSnackbar(t('slotForm.addedNext'), 'success')
    },
  }
}

function useLoadsOfSlotForm(sectionId: string, gradeId: string | undefined): void {
  const subjects = useHolder(SubjectsBloc)
  const teachers = useHolder(SectionTeachersBloc)
  useLoad(() => teachers.loadTeachers())
  useLoadOfYear(
    academic_year_id => {
      void subjects.loadSubjects({academic_year_id, grade_id: gradeId})
      void teachers.loadAssignments(sectionId, academic_year_id)
    },
    [sectionId, gradeId],
  )
  // A subject or a teacher may have been added there.
  useReturn(() => void Promise.all([subjects.reload('subjects'), teachers.reload('teachers')]))
}
