import {type ReactNode, useRef, useState} from 'react'
import {ScrollView, type TextInput} from 'react-native'
import {EmptyListView} from '#/components/EmptyListView'
import {ErrorView} from '#/components/ErrorView'
import {useLoadingOverlay} from '#/components/floating/loadingOverlay'
import {Screen} from '#/components/Screen'
import {SkeletonBox} from '#/components/SkeletonBox'
import {SkeletonList} from '#/components/SkeletonList'
import {pagePaddingWithBottomSpace, useScreenSize} from '#/components/screenSize'
import {TintedNoticeRow} from '#/components/TintedNoticeRow'
import {useKeepUnsentEntries, useUnsentEntries} from '#/components/unsentEntries'
import {askToDiscard, useAskBeforeLeaving} from '#/components/useAskBeforeLeaving'
import {useRefreshWhenShownAgain} from '#/components/useRefreshWhenShownAgain'
import {PeriodPicker} from '#/features/academic/PeriodPicker'
import {keyOfMarked, type Marked} from '#/features/assessments/records'
import {AssessmentField} from '#/features/grade-entry/AssessmentField'
import {GradeEntryBloc} from '#/features/grade-entry/GradeEntryBloc'
import {GradeRows} from '#/features/grade-entry/GradeRows'
import {isOthersClass} from '#/features/grade-entry/isOthersClass'
import {MarkEntries} from '#/features/grade-entry/MarkEntries'
import {changesOf, type Entries} from '#/features/grade-entry/marks'
import {type Register, registerOf} from '#/features/grade-entry/register'
import {SaveBar} from '#/features/grade-entry/SaveBar'
import {SessionStrip} from '#/features/grade-entry/SessionStrip'
import {unsentGrades} from '#/features/grade-entry/unsentGrades'
import {useSaveGrades} from '#/features/grade-entry/useSaveGrades'
import {examIcon} from '#/icons/examIcon'
import {eyeIcon} from '#/icons/eyeIcon'
import {usersIcon} from '#/icons/usersIcon'
import {permissionCodesIn} from '#/session/permissions'
import {useSession} from '#/session/useSession'
import {useTexts} from '#/shell/texts/useTexts'
import {useColors} from '#/shell/theme/useColors'
import {useHolder, useHolderState, useLoad, usePage} from '#/state/useHolder'
import {useLoads} from '#/state/useLoads'

interface GradeEntryArguments {
  readonly subjectId: string
  readonly subjectName?: string | undefined
  readonly sectionId?: string | undefined
  readonly sectionName?: string | undefined
  readonly termId?: string | undefined
  readonly assessmentId?: string | undefined
  readonly seriesId?: string | undefined
}

/** The marks of a section in one subject: what they are for, the students, and the way to save them. */
export function GradeEntryPage({place}: {place: GradeEntryArguments}) {
  const {t} = useTexts()
  const colors = useColors()
  const page = usePage()
  const session = useSession()
  const marks = useHolder(GradeEntryBloc)
  const entries = useHolder(MarkEntries)
  const state = useHolderState(marks)
  const hasMarks = useHolderState(marks, () => marks.has('grades') && marks.has('students'))
  useLoadingOverlay(state.saving)

  const {subjectId, sectionId, assessmentId, seriesId} = place
  const wanted = assessmentId ? `a:${assessmentId}` : seriesId ? `s:${seriesId}` : undefined
  const unsent = useUnsentEntries(
    unsentGrades,
    entries,
    kept =>
      kept.subjectId === subjectId &&
      kept.sectionId === sectionId &&
      (wanted === undefined || wanted === kept.marked),
  )
  const termId = unsent?.termId ?? place.termId
  const start = () => marks.start({subjectId, sectionId, termId, currentTermId: session.currentTermId})
  useLoad(start)

  const lists = useLoads(marks, 'subject', 'levels', 'assessments', 'series')
  const options: readonly Marked[] =
    lists.status === 'success'
      ? [...state.series.map(series => ({series})), ...state.assessments.map(single => ({single}))]
      : []
  const hasLevels = state.subject?.grading_method !== 'DESCRIPTIVE' || state.levels.length > 0
  // What was missing may have been set up meanwhile. Marks that are being entered are left alone.
  useRefreshWhenShownAgain(() => {
    if (options.length > 0 && hasLevels) return
    for (const part of ['levels', 'assessments', 'series'] as const) void marks.reload(part)
  })
  const [chosen, setChosen] = useState(unsent?.marked ?? wanted)
  // Where there is but one thing to mark, nobody is asked for it; once.
  const [isUntouched, setIsUntouched] = useState(true)
  const selected =
    options.find(marked => keyOfMarked(marked) === chosen) ??
    (isUntouched && options.length === 1 ? options[0] : undefined)
  const [day, setDay] = useState(unsent?.day)

  const series = selected && 'series' in selected ? selected.series : undefined
  const single = selected && 'single' in selected ? selected.single : undefined
  const loadSelected = () => {
    if (single) void marks.selectAssessment(subjectId, single.id)
    if (!series || !sectionId) return
    void marks.loadSeriesSession({series_id: series.id, section_id: sectionId, date: day})
    void marks.loadSessionDays(series.id, sectionId)
  }
  useLoad(loadSelected, [single?.id, series?.id, day])
  useKeepUnsentEntries(
    unsentGrades,
    entries,
    selected && {subjectId, sectionId, termId: state.termId, marked: keyOfMarked(selected), day},
    () => marks.state.saving,
  )

  const selection = single ? {assessmentId: single.id} : {seriesId: series?.id ?? '', date: day}
  const register = registerOf(state, selection, hasMarks)
  const hasUnsaved = (entered: Entries) => hasChanges(register, entered)
  const question = {
    title: t('gradeEntry.discard.title'),
    message: t('gradeEntry.discard.body'),
    confirmLabel: t('gradeEntry.discard.confirm'),
  }
  useAskBeforeLeaving(
    useHolderState(entries, state => hasUnsaved(state.entries)),
    question,
  )
  const mayDiscard = async () => !hasUnsaved(entries.state.entries) || askToDiscard(page, question)
  const change = async (action: () => void) => {
    if (!(await mayDiscard())) return
    entries.clear()
    action()
  }

  const selectTerm = (id: string) => {
    if (id === state.termId) return
    void change(() => {
      setIsUntouched(false)
      setChosen(undefined)
      setDay(undefined)
      marks.selectTerm(id)
    })
  }
  const select = (key: string) => {
    if (selected && key === keyOfMarked(selected)) return
    void change(() => {
      setIsUntouched(false)
      setChosen(key)
      setDay(undefined)
    })
  }

  const loads = useLoads(marks, ...(series ? (['session'] as const) : (['students', 'grades'] as const)))
  const fields = useRef(new Map<string, TextInput>())
  const save = useSaveGrades(register, fields)
  const isOthers = isOthersClass(session, subjectId, sectionId)
  const mayEdit = !isOthers && permissionCodesIn(session, ['MARK_CREATE', 'MARK_UPDATE'])
  const padding = pagePaddingWithBottomSpace(useScreenSize())
  const terms = new Set(state.subject?.terms.map(({id}) => id))

  const rowsArea = (): ReactNode => {
    if (lists.status !== 'success') return <SkeletonList count={6} itemHeight={76} />
    if (!selected) {
      return options.length === 0 ? null : (
        <EmptyListView
          icon={examIcon}
          message={t('Select assessment')}
          detail={t('Choose an assessment to enter grades')}
        />
      )
    }
    const nobody = <EmptyListView icon={usersIcon} message={t('No students in this section')} />
    if (series && !sectionId) return nobody
    if (!register) {
      return loads.status === 'failure' ? (
        <ErrorView error={loads.error} onRetry={loads.reload} />
      ) : (
        <SkeletonList count={6} itemHeight={76} />
      )
    }
    if (register.rows.length === 0) return nobody
    return (
      <GradeRows
        key={series?.id}
        register={register}
        levels={state.levels}
        turnSize={series?.rotation_size ? state.session?.turn_size : undefined}
        fields={fields}
        isReadOnly={!mayEdit}
      />
    )
  }

  return (
    <Screen
      title={t('Grade Entry')}
      subtitle={[place.subjectName ?? state.subject?.name, place.sectionName].filter(Boolean).join(' · ')}
    >
      {lists.status === 'failure' ? (
        <ErrorView error={lists.error} onRetry={lists.reload} />
      ) : (
        <ScrollView
          keyboardShouldPersistTaps="handled"
          contentContainerStyle={[padding, {paddingTop: 12, gap: 12, flexGrow: 1}]}
        >
          {terms.size > 1 ? (
            <PeriodPicker value={state.termId} onChange={selectTerm} allowedIds={terms} />
          ) : null}
          {lists.status === 'success' ? (
            <AssessmentField {...{subjectId, options, selected}} mayAdd={!isOthers} onChange={select} />
          ) : (
            <SkeletonBox height={56} />
          )}
          {series && register && state.session ? (
            <SessionStrip
              session={state.session}
              onGo={next => void change(() => setDay(next))}
              mayDiscard={mayDiscard}
            />
          ) : null}
          {isOthers && register ? (
            <TintedNoticeRow icon={eyeIcon} color={colors.brand} text={t('gradeEntry.othersClass')} />
          ) : null}
          {rowsArea()}
        </ScrollView>
      )}
      {register && register.rows.length > 0 && mayEdit ? (
        <SaveBar register={register} levels={state.levels} isSaving={state.saving} onSave={save} />
      ) : null}
    </Screen>
  )
}

function hasChanges(register: Register | undefined, entries: Entries): boolean {
  if (!register || entries.size === 0) return false
  const {changes, problem} = changesOf({...register, entries})
  return problem !== undefined || changes.length > 0
}
