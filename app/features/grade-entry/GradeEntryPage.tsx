import {useRef, useState} from 'react'
import type {TextInput} from 'react-native'
import {EmptyListView} from '#/components/EmptyListView'
import {ErrorView} from '#/components/ErrorView'
import {useLoadingOverlay} from '#/components/floating/loadingOverlay'
import {PageScroll} from '#/components/PageScroll'
import {Screen} from '#/components/Screen'
import {SkeletonBox} from '#/components/SkeletonBox'
import {SkeletonList} from '#/components/SkeletonList'
import {TintedNoticeRow} from '#/components/TintedNoticeRow'
import {useIsReadyToDraw} from '#/components/useIsReadyToDraw'
import {AssessmentField, useAssessmentPicker} from '#/features/grade-entry/AssessmentField'
import {GradeEntryBloc} from '#/features/grade-entry/GradeEntryBloc'
import type {ScoreFields} from '#/features/grade-entry/GradeRowCard'
import {GradeRows} from '#/features/grade-entry/GradeRows'
import {isOthersClass} from '#/features/grade-entry/isOthersClass'
import {KeptMarks} from '#/features/grade-entry/KeptMarks'
import {SaveBar} from '#/features/grade-entry/SaveBar'
import {SessionStrip} from '#/features/grade-entry/SessionStrip'
import {type GradeEntry, type GradeEntryArguments, useGradeEntry} from '#/features/grade-entry/useGradeEntry'
import {useSaveGrades} from '#/features/grade-entry/useSaveGrades'
import {examIcon} from '#/icons/examIcon'
import {eyeIcon} from '#/icons/eyeIcon'
import {usersIcon} from '#/icons/usersIcon'
import {warningIcon} from '#/icons/warningIcon'
import {PeriodPicker} from '#/school/academic/PeriodPicker'
import {useSectionLabels} from '#/school/academic/useSectionLabels'
import {hasPermission, permissionCodesIn} from '#/session/permissions'
import {useSession} from '#/session/useSession'
import {useTexts} from '#/shell/texts/useTexts'
import {space} from '#/shell/theme/measures'
import {useColors} from '#/shell/theme/useColors'
import {useHolder, useHolderState} from '#/state/useHolder'
import {useLoads} from '#/state/useLoads'

/** A section's marks in one subject: the assessment, the students, and the button that saves them. */
export function GradeEntryPage({place}: {place: GradeEntryArguments}) {
  const {t} = useTexts()
  const colors = useColors()
  const session = useSession()
  const {subject, levels, saving} = useHolderState(useHolder(GradeEntryBloc))
  const isOthers = useIsOthersClass(place)
  // After a reload only the ids are left.
  const sectionNames = useSectionLabels(!place.sectionName)
  const sectionName = place.sectionName ?? (place.sectionId && sectionNames.get(place.sectionId))
  const className = [place.subjectName ?? subject?.name, sectionName].filter(Boolean).join(' · ')
  const entry = useGradeEntry(place, className)
  const {lists, register} = entry
  const fields = useRef(new Map<string, TextInput>())
  const save = useSaveGrades(entry, fields)
  const mayEdit = !isOthers && permissionCodesIn(session, ['MARK_CREATE', 'MARK_UPDATE'])
  useLoadingOverlay(saving)
  return (
    <Screen title={t('Grade Entry')} subtitle={className}>
      {lists.status === 'failure' ? (
        <ErrorView error={lists.error} onRetry={lists.reload} />
      ) : (
        <PageScroll style={{gap: space.medium, flexGrow: 1}}>
          <KeptMarks shown={entry.place} read={entry.readDeleted} onOpen={entry.openKept} />
          <WhatIsMarked entry={entry} place={place} isOthers={isOthers} />
          {entry.marksOfLeft ? (
            <TintedNoticeRow
              icon={warningIcon}
              color={colors.amber}
              text={`${t('gradeEntry.kept.ofLeft')}\n${entry.marksOfLeft}`}
            />
          ) : null}
          <Rows entry={entry} hasSection={!!place.sectionId} fields={fields} isReadOnly={!mayEdit} />
        </PageScroll>
      )}
      {register && register.rows.length > 0 && mayEdit ? (
        <SaveBar register={register} levels={levels} isSaving={saving} onSave={save} />
      ) : null}
    </Screen>
  )
}

/** Last year's class stays the teacher's own: its last marks may still be entered in the new year. */
function useIsOthersClass({subjectId, sectionId}: GradeEntryArguments): boolean {
  const session = useSession()
  const isOthers = isOthersClass(session, subjectId, sectionId)
  const [wasOwn, setWasOwn] = useState(false)
  if (session.teacherAssignmentsLoaded && !isOthers && !wasOwn) setWasOwn(true)
  return isOthers && !wasOwn
}

interface WhatIsMarkedProps {
  entry: GradeEntry
  place: GradeEntryArguments
  /** A colleague's class can only be looked at. */
  isOthers: boolean
}

/** The term, the assessment and, for a series, the day. */
function WhatIsMarked({entry, place: {subjectId, sectionId}, isOthers}: WhatIsMarkedProps) {
  const {t} = useTexts()
  const colors = useColors()
  const {subject, termId, session} = useHolderState(useHolder(GradeEntryBloc))
  const {lists, options, selected, series, date, register} = entry
  const mayAdd = hasPermission(useSession(), 'ASSESSMENT_CREATE') && !isOthers
  const terms = new Set(subject?.terms.map(({id}) => id))
  return (
    <>
      {terms.size > 1 ? <PeriodPicker value={termId} onChange={entry.selectTerm} allowedIds={terms} /> : null}
      {lists.status === 'success' ? (
        <AssessmentField {...{subjectId, options, selected, mayAdd}} onChange={entry.selectMarked} />
      ) : (
        <SkeletonBox height={56} />
      )}
      {series && sectionId && date ? (
        <SessionStrip
          {...{series, sectionId}}
          date={(register && session?.date) ?? date}
          session={register && session}
          isOver={entry.isOver}
          onGo={entry.goToDay}
          mayDiscard={entry.mayDiscard}
        />
      ) : null}
      {isOthers && register ? (
        <TintedNoticeRow icon={eyeIcon} color={colors.brand} text={t('gradeEntry.othersClass')} />
      ) : null}
    </>
  )
}

interface RowsProps {
  entry: GradeEntry
  /** Without a section a series has no students. */
  hasSection: boolean
  fields: ScoreFields
  isReadOnly: boolean
}

/** The students with their marks, or the reason why there are none. */
function Rows({
  entry: {lists, options, selected, series, register, selectMarked},
  hasSection,
  fields,
  isReadOnly,
}: RowsProps) {
  const {t} = useTexts()
  const marks = useHolder(GradeEntryBloc)
  const {levels, session} = useHolderState(marks)
  const {choose} = useAssessmentPicker({options, onChange: selectMarked})
  const isReady = useIsReadyToDraw(register !== undefined)
  const loads = useLoads(marks, ...(series ? (['session'] as const) : (['students', 'grades'] as const)))

  if (lists.status !== 'success') return <SkeletonList count={6} itemHeight={76} />
  if (!selected) {
    return options.length === 0 ? null : (
      <EmptyListView
        icon={examIcon}
        message={t('Choose an assessment to enter grades')}
        actionLabel={t('Select assessment')}
        onAction={() => void choose()}
      />
    )
  }
  if (register?.rows.length === 0 || (series && !hasSection)) {
    return <EmptyListView icon={usersIcon} message={t('No students in this section')} />
  }
  if (!register || !isReady) {
    return loads.status === 'failure' ? (
      <ErrorView error={loads.error} onRetry={loads.reload} />
    ) : (
      <SkeletonList count={6} itemHeight={76} />
    )
  }
  return (
    <GradeRows
      key={series?.id}
      register={register}
      levels={levels}
      turnSize={series?.rotation_size ? session?.turn_size : undefined}
      fields={fields}
      isReadOnly={isReadOnly}
    />
  )
}
