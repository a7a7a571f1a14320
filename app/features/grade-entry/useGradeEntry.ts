import {useEffect, useMemo, useState} from 'react'
import {useToday, useTurnOfDay} from '#/components/format/useNow'
import {askToDiscard, useAskBeforeLeaving} from '#/components/useAskBeforeLeaving'
import {useRefreshWhenShownAgain} from '#/components/useRefreshWhenShownAgain'
import {useRetryOnNetwork} from '#/components/useRetryOnNetwork'
import {useUnsentEntries} from '#/components/useUnsentEntries'
import {keyOfMarked, type Marked} from '#/features/assessments/records'
import {GradeEntriesCubit} from '#/features/grade-entry/GradeEntriesCubit'
import {GradeEntryBloc} from '#/features/grade-entry/GradeEntryBloc'
import {changesOf, type Entries, listMarks, type NamedMarks} from '#/features/grade-entry/marks'
import {openKeptMarks} from '#/features/grade-entry/openKeptMarks'
import {type Register, registerOf, savedText} from '#/features/grade-entry/register'
import {type MarkedPlace, unsentGrades} from '#/features/grade-entry/unsentGrades'
import {useTermsOfYear} from '#/school/academic/useTermsOfYear'
import {useLoadsOfYear} from '#/session/useLoadsOfYear'
import {useSession} from '#/session/useSession'
import {useTexts} from '#/shell/texts/useTexts'
import {useHasWaited} from '#/state/useHasWaited'
import {useHolder, useHolderState, useLoad, usePage} from '#/state/useHolder'

export interface GradeEntryArguments {
  readonly subjectId: string
  readonly subjectName?: string | undefined
  readonly sectionId?: string | undefined
  readonly sectionName?: string | undefined
  /** Set only where the page was opened for a term. */
  readonly termId?: string | undefined
  readonly assessmentId?: string | undefined
  readonly seriesId?: string | undefined
  /** The day of a series; the school's today without it. */
  readonly day?: string | undefined
}

export type GradeEntry = ReturnType<typeof useGradeEntry>

/**
 * The chosen assessment, or one day of a series, and the students with their marks. `className` names the class and the
 * subject.
 */
export function useGradeEntry({subjectId, sectionId, ...asked}: GradeEntryArguments, className: string) {
  const {currentTermId, academicContextLoaded} = useSession()
  const marks = useHolder(GradeEntryBloc)
  const entries = useHolder(GradeEntriesCubit)
  const state = useHolderState(marks)
  const hasMarks = useHolderState(marks, () => marks.has('grades') && marks.has('students'))

  const {assessmentId, seriesId} = asked
  const wanted = assessmentId ? `a:${assessmentId}` : seriesId ? `s:${seriesId}` : undefined
  const [unsent] = useState(() =>
    unsentGrades
      .list()
      .map(kept => kept.place)
      .find(
        kept =>
          kept.subjectId === subjectId &&
          kept.sectionId === sectionId &&
          (asked.termId === undefined || asked.termId === kept.termId) &&
          (wanted === undefined || wanted === kept.marked) &&
          (asked.day === undefined || asked.day === kept.day),
      ),
  )
  const termId = unsent?.termId ?? asked.termId
  // After a reload the present term may come later than the subject, which would open in its first one.
  const isTermKnown = termId !== undefined || academicContextLoaded
  useEffect(() => {
    if (isTermKnown) void marks.start({subjectId, sectionId, termId, currentTermId})
  }, [isTermKnown])

  const {lists, options} = useOptions(sectionId)
  const today = useToday()
  const keptDay = unsent?.day === today ? undefined : unsent?.day
  const {selected, day, select, setDay} = useSelected(options, unsent?.marked ?? wanted, keptDay)
  const single = selected && 'single' in selected ? selected.single : undefined
  const series = selected && 'series' in selected ? selected.series : undefined
  const turn = useTurnOfDay(state.session?.is_today ? state.session.date : undefined)
  const [begun, setBegun] = useState(turn)
  if (begun !== turn) {
    setBegun(turn)
    // When the next day begins, marks that are being entered keep their day.
    if (series && !day && entries.state.entries.size > 0) setDay(state.session?.date)
  }
  const {lastDay, isKnown} = useLastDay(series, today)
  const shownDay = day ?? lastDay
  const [singleId, shownSeriesId] = [single?.id, series?.id]
  useLoad(() => {
    if (singleId) void marks.selectGradeEntryAssessment(subjectId, singleId)
    if (shownSeriesId && sectionId) void marks.loadSessionDays(shownSeriesId, sectionId)
  }, [singleId, shownSeriesId, subjectId, sectionId, turn])
  const hasDay = day !== undefined || isKnown
  useLoad(() => {
    if (!shownSeriesId || !sectionId || !hasDay) return
    void marks.loadSeriesSession({series_id: shownSeriesId, section_id: sectionId, date: shownDay})
  }, [shownSeriesId, sectionId, shownDay, hasDay, turn])

  const {subject, students, assessments, grades, session} = state
  // The start of a save draws no row anew: a class is a lot of work for an old phone.
  const register = useMemo(() => {
    const selection = single ? {assessmentId: single.id} : {seriesId: series?.id ?? '', date: shownDay}
    return registerOf(state, selection, hasMarks)
  }, [
    subject,
    students,
    assessments,
    grades,
    session,
    state.assessmentId,
    single,
    series,
    shownDay,
    hasMarks,
  ])
  useEffect(() => {
    if (register) entries.forgetStored(id => savedText(register, id))
  })
  const place = selected && {
    subjectId,
    sectionId,
    termId: state.termId,
    marked: keyOfMarked(selected),
    day: series && (shownDay ?? today),
  }
  // Marks that cannot be saved now wait: for a network, or for a maximum that is corrected on another page.
  const isForLater = useHolderState(
    entries,
    ({isOverdue, entries}) =>
      isOverdue || (register !== undefined && changesOf({...register, entries}).problems.length > 0),
  )
  const marksOfLeft = () =>
    register ? entries.named().filter(([id]) => !register.rows.some(row => row.id === id)) : []
  const {send, uproot, leave, giveUp} = useUnsentEntries({
    unsent: unsentGrades,
    holder: entries,
    place,
    title: [className, (single ?? series)?.name].filter(Boolean).join(' · '),
    reload() {
      void marks.reload('grades')
      void marks.reload('session')
    },
    // Until the class is loaded its teacher cannot see the marks that came back: leaving does not give them up.
    isForLater: isForLater || register === undefined,
    isUnsaved: () =>
      register === undefined || hasChanges(register, entries.state.entries) || marksOfLeft().length > 0,
  })
  const wordsOfLeft = useHolderState(entries, () => listMarks(marksOfLeft(), state.levels))
  const uprooted = lists.status === 'success' && !selected
  const mayLeave = useMayLeave({register, uprooted, isForLater, giveUp})
  const confirmThenRun = async (action: () => void) => {
    if (!(await mayLeave())) return
    leave()
    action()
  }
  const selectTerm = (id: string) => {
    if (id === state.termId) return
    void confirmThenRun(() => {
      select(undefined)
      marks.selectGradeEntryTerm(id)
    })
  }
  const selectMarked = (key: string) => {
    // Marks whose assessment was deleted are taken over by the one that is chosen now.
    if (!selected) select(key)
    else if (key !== keyOfMarked(selected)) void confirmThenRun(() => select(key))
  }
  const goToDay = (next: string | undefined) => void confirmThenRun(() => setDay(next))
  return {
    lists,
    options,
    selected,
    series,
    /** The day of the series, once it is known. */
    date: hasDay ? (shownDay ?? today) : undefined,
    /** Today is no day of the series any more. */
    isOver: lastDay !== undefined,
    register,
    mayDiscard: () => mayLeave({isLost: true}),
    selectTerm,
    selectMarked,
    goToDay,
    /** The place of the marks, also before the lists are there. */
    place: lists.status === 'success' ? place : unsent,
    /** In words: unsaved marks of students who have left the class. */
    marksOfLeft: wordsOfLeft,
    /** In words: marks that wait for an assessment that was deleted since. */
    readDeleted: (kept: MarkedPlace, entered: NamedMarks) =>
      lists.status === 'success' &&
      kept.subjectId === subjectId &&
      kept.sectionId === sectionId &&
      kept.termId === state.termId &&
      !options.some(marked => keyOfMarked(marked) === kept.marked)
        ? listMarks(entered, state.levels)
        : undefined,
    openKept: (kept: MarkedPlace) => void confirmThenRun(() => openKeptMarks(kept)),
    send,
    /** The assessment was deleted: the user chooses another one for the marks. */
    uproot() {
      uproot()
      select(undefined)
    },
  }
}

/** After its term a series shows its last day; undefined until that is known. */
function useLastDay(series: {readonly term_id: string} | undefined, today: string) {
  const marks = useHolder(GradeEntryBloc)
  const {occurrences} = useHolderState(marks)
  const areDaysKnown = useHolderState(
    marks,
    state => marks.has('occurrences') || state.loads.occurrences?.status === 'failure',
  )
  const {terms, loads} = useTermsOfYear()
  const end = terms.find(({id}) => id === series?.term_id)?.end_date.slice(0, 10)
  const isOver = end !== undefined && end < today
  const recorded = occurrences.flatMap(({occurrence_date}) => occurrence_date ?? []).sort()
  const isKnown = loads.status !== 'loading' && (!isOver || areDaysKnown)
  const hasWaited = useHasWaited(series !== undefined && !isKnown, 3)
  return {lastDay: isOver ? (recorded.at(-1) ?? end) : undefined, isKnown: isKnown || hasWaited}
}

/** The assessments and series for which marks can be entered, once all are loaded. */
function useOptions(sectionId: string | undefined) {
  const marks = useHolder(GradeEntryBloc)
  const {subject, levels, series, assessments} = useHolderState(marks)
  const lists = useLoadsOfYear(marks, 'subject', 'levels', 'assessments', 'series')
  const options: readonly Marked[] =
    lists.status === 'success'
      ? [
          ...series.map(one => ({series: one})),
          // An assessment for another section alone is left out.
          ...assessments
            .filter(({section_id}) => !section_id || !sectionId || section_id === sectionId)
            .map(single => ({single})),
        ]
      : []
  const hasLevels = subject?.grading_method !== 'DESCRIPTIVE' || levels.length > 0
  // Nobody is told of marks that they have saved themselves, from another window or device: the page looks for them.
  useRetryOnNetwork(marks.lookAgain)
  // Missing assessments may have been added meanwhile. Marks that are being entered are left alone.
  useRefreshWhenShownAgain(() => {
    marks.lookAgain()
    if (options.length > 0 && hasLevels) return
    for (const part of ['levels', 'assessments', 'series'] as const) void marks.reload(part)
  })
  return {lists, options}
}

/** A single assessment is chosen by itself, once. */
function useSelected(options: readonly Marked[], opened: string | undefined, openedDay: string | undefined) {
  const [chosen, setChosen] = useState(opened)
  const [day, setDay] = useState(openedDay)
  const [isUntouched, setIsUntouched] = useState(true)
  const selected =
    options.find(marked => keyOfMarked(marked) === chosen) ??
    (isUntouched && options.length === 1 ? options[0] : undefined)
  const select = (key: string | undefined) => {
    setIsUntouched(false)
    setChosen(key)
    setDay(undefined)
  }
  return {selected, day, select, setDay}
}

interface Leaving {
  register: Register | undefined
  /** The marks have lost their assessment, and wait for another to be chosen. */
  uprooted: boolean
  /** The marks are kept when the page is left. */
  isForLater: boolean
  giveUp: () => void
}

/**
 * Whether the page may go on without the entered marks: asks where there are any, also when the page is left. With
 * `isLost` they go, also where they would be kept otherwise.
 */
function useMayLeave({register, uprooted, isForLater, giveUp}: Leaving) {
  const {t} = useTexts()
  const page = usePage()
  const entries = useHolder(GradeEntriesCubit)
  const title = t('gradeEntry.discard.title')
  const ofLoss = {
    title,
    message: t('gradeEntry.discard.body'),
    confirmLabel: t('gradeEntry.discard.confirm'),
  }
  const question = isForLater
    ? {
        title,
        message: t('gradeEntry.staysHere'),
        confirmLabel: t('form.keepAndLeave'),
        isDestructive: false,
      }
    : ofLoss
  const isUnsaved = (entered: Entries) => (uprooted && entered.size > 0) || hasChanges(register, entered)
  const isChanged = useHolderState(entries, state => isUnsaved(state.entries))
  const isSaving = useHolderState(useHolder(GradeEntryBloc), state => state.saving)
  useAskBeforeLeaving(isChanged, {isSaving, question, giveUp})
  return async ({isLost = false} = {}) =>
    !isUnsaved(entries.state.entries) || askToDiscard(page, isLost ? ofLoss : question)
}

function hasChanges(register: Register | undefined, entries: Entries): boolean {
  if (!register || entries.size === 0) return false
  const {changes, problems} = changesOf({...register, entries})
  return changes.length + problems.length > 0
}
