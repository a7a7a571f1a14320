import {useState} from 'react'
import {openSheet} from '#/components/floating/FloatingCubit'
import {isolatedText} from '#/components/format/isolatedText'
import {IconButton} from '#/components/IconButton'
import {PickerSheet} from '#/components/PickerSheet'
import {AcademicStructureBloc} from '#/features/academic/AcademicStructureBloc'
import {groupSectionsByGrade} from '#/features/academic/groupSectionsByGrade'
import type {SectionChoice} from '#/features/academic/records'
import {arrowLeftIcon} from '#/icons/arrowLeftIcon'
import {doorIcon} from '#/icons/doorIcon'
import {graduationCapIcon} from '#/icons/graduationCapIcon'
import {listChecksIcon} from '#/icons/listChecksIcon'
import {SessionCubit} from '#/session/SessionCubit'
import {currentUserRole, type SessionState} from '#/session/SessionState'
import {useSession} from '#/session/useSession'
import {service} from '#/shell/service'
import {useTexts} from '#/shell/texts/useTexts'
import {type PageScope, useHolderState, useLoad, useOwnHolder} from '#/state/useHolder'
import {useLoads} from '#/state/useLoads'

interface SectionPickerOptions {
  /** Offers this grade's sections alone. */
  gradeId?: string | undefined
  /** Offers all sections, under this name. */
  allLabel?: string | undefined
  /** Of a teacher's own sections, offers these alone. */
  allowedIds?: ReadonlySet<string> | undefined
}

/** Lets the user pick a section, teachers one of their own; undefined when the sheet is left. */
export function showSectionPickerSheet(
  page: PageScope,
  {gradeId, allLabel, allowedIds}: SectionPickerOptions = {},
): Promise<SectionChoice | undefined> {
  const session = service(SessionCubit).state
  const isMine = ({id, grade}: SectionChoice) =>
    (!gradeId || grade?.id === gradeId) && (!allowedIds || allowedIds.has(id))
  const scope =
    currentUserRole(session) === 'teacher' ? {taught: sectionsTaught(session).filter(isMine)} : {gradeId}
  return openSheet<SectionChoice>(page, close => (
    <SectionPickerSheet {...scope} allLabel={allLabel} onPick={close} />
  ))
}

/** The sections that the signed-in teacher teaches, by the names of their grades. */
function sectionsTaught({teacherAssignments}: SessionState): SectionChoice[] {
  const sections = new Map(teacherAssignments.map(({section}) => [section.id, section]))
  return [...sections.values()].sort((one, other) => (one.grade.name < other.grade.name ? -1 : 1))
}

interface SectionPickerSheetProps {
  gradeId?: string | undefined
  allLabel: string | undefined
  /** A teacher's sections; without them the school's are asked for. */
  taught?: readonly SectionChoice[]
  onPick: (section: SectionChoice) => void
}

/** First the grade, where there are several, then the section. */
function SectionPickerSheet({gradeId, allLabel, taught, onPick}: SectionPickerSheetProps) {
  const {t} = useTexts()
  const structure = useOwnHolder(() => new AcademicStructureBloc())
  const {grades, sections} = useHolderState(structure)
  const loads = useLoads(structure, 'grades', 'sections')
  const {currentAcademicYearId} = useSession()
  const [openGradeId, setOpenGradeId] = useState<string>()
  useLoad(
    () => taught ?? Promise.all([structure.loadSections(currentAcademicYearId), structure.loadGrades()]),
  )

  const isReady = taught !== undefined || loads.status === 'success'
  const offered = taught ?? sections.filter(({grade_id}) => !gradeId || grade_id === gradeId)
  const groups = groupSectionsByGrade<SectionChoice>(isReady ? offered : [], grades).filter(
    group => group.sections.length > 0,
  )
  const shown = groups.length === 1 ? groups[0] : groups.find(({id}) => id === openGradeId)
  if (shown || (gradeId && isReady)) {
    return (
      <SectionsOfGrade
        title={gradeId ? t('Select Section') : shown!.name}
        sections={shown?.sections ?? []}
        allLabel={allLabel}
        onPick={onPick}
        onBack={groups.length > 1 ? () => setOpenGradeId(undefined) : undefined}
      />
    )
  }
  return (
    <PickerSheet
      title={t(gradeId ? 'Select Section' : 'Select grade')}
      icon={graduationCapIcon}
      emptyText={t('No sections')}
      loads={taught ? undefined : loads}
      options={groups.map(({id, name, sections}) => ({
        key: id,
        label: name,
        detail: t('{count} sections', {count: sections.length}),
        onPick: () => setOpenGradeId(id),
      }))}
    />
  )
}

interface SectionsOfGradeProps {
  title: string
  sections: readonly SectionChoice[]
  allLabel: string | undefined
  onPick: (section: SectionChoice) => void
  onBack: (() => void) | undefined
}

function SectionsOfGrade({title, sections, allLabel, onPick, onBack}: SectionsOfGradeProps) {
  const {t} = useTexts()
  const options = sections.map(section => ({
    key: section.id,
    label: section.name,
    detail: section.capacity ? isolatedText(`${section.student_count} / ${section.capacity}`) : undefined,
    onPick: () => onPick(section),
  }))
  const all = {key: '', label: allLabel ?? '', icon: listChecksIcon, onPick: () => onPick({id: '', name: ''})}
  return (
    <PickerSheet
      title={title}
      leading={
        onBack ? <IconButton icon={arrowLeftIcon} label={t('Back')} onPress={onBack} directional /> : null
      }
      icon={doorIcon}
      emptyText={t('No sections')}
      options={allLabel ? [all, ...options] : options}
    />
  )
}
