import {useState} from 'react'
import {openSheet} from '#/components/floating/openSheet'
import {isolatedText} from '#/components/format/isolatedText'
import {IconButton} from '#/components/IconButton'
import {PickerSheet, type PickerSheetOption} from '#/components/PickerSheet'
import {arrowLeftIcon} from '#/icons/arrowLeftIcon'
import {doorIcon} from '#/icons/doorIcon'
import {graduationCapIcon} from '#/icons/graduationCapIcon'
import {listChecksIcon} from '#/icons/listChecksIcon'
import {plusIcon} from '#/icons/plusIcon'
import {type GradeGroup, groupSectionsByGrade} from '#/school/academic/groupSectionsByGrade'
import {openSectionForm} from '#/school/academic/openSectionForm'
import type {SectionChoice} from '#/school/academic/records'
import {useGrades, useSections} from '#/school/academic/useSections'
import {hasPermission} from '#/session/permissions'
import {isCurrentUserTeacher} from '#/session/SessionState'
import {useSession} from '#/session/useSession'
import {useTeacherAssignments} from '#/session/useTeacherAssignments'
import {useTexts} from '#/shell/texts/useTexts'
import {type PageScope, usePage} from '#/state/useHolder'
import type {Loads} from '#/state/useLoads'

interface SectionPickerOptions {
  /** Offers this grade's sections alone. */
  gradeId?: string | undefined
  /** Offers the sections of another year than the present one. */
  yearId?: string | undefined
  /** Offers all sections, under this name. */
  allLabel?: string | undefined
  /** The only sections that a teacher may choose. */
  allowedIds?: ReadonlySet<string> | undefined
}

/** Lets the user pick a section, teachers one of their own; undefined when the sheet is left. */
export const showSectionPickerSheet = (
  page: PageScope,
  options: SectionPickerOptions = {},
): Promise<SectionChoice | undefined> =>
  openSheet<SectionChoice>(page, close => <SectionPickerSheet {...options} onPick={close} />)

interface SectionPickerSheetProps extends SectionPickerOptions {
  onPick: (section: SectionChoice) => void
}

function SectionPickerSheet(props: SectionPickerSheetProps) {
  const isTeacher = isCurrentUserTeacher(useSession())
  return isTeacher ? <SectionsTaught {...props} /> : <SectionsOfSchool {...props} />
}

function SectionsTaught({gradeId, allowedIds, allLabel, onPick}: SectionPickerSheetProps) {
  const {teacherAssignments, loads} = useTeacherAssignments()
  const sections = new Map(teacherAssignments.map(({section}) => [section.id, section]))
  const offered = [...sections.values()]
    .filter(({id, grade}) => (!gradeId || grade.id === gradeId) && (!allowedIds || allowedIds.has(id)))
    .sort((one, other) => (one.grade.name < other.grade.name ? -1 : 1))
  return (
    <GradeThenSection
      grades={groupSectionsByGrade(offered, [])}
      loads={loads}
      allLabel={allLabel}
      onPick={onPick}
    />
  )
}

function SectionsOfSchool({gradeId, yearId, allLabel, onPick}: SectionPickerSheetProps) {
  const {t} = useTexts()
  const page = usePage()
  const mayAdd = hasPermission(useSession(), 'SECTION_CREATE') && !yearId
  const {grades, loads: ofGrades} = useGrades()
  const {sections, loads: ofSections} = useSections(yearId)
  const loads: Loads = {
    ...(ofSections.status === 'success' ? ofGrades : ofSections),
    reload: () => Promise.all([ofGrades.reload(), ofSections.reload()]),
  }
  const addFirst = async () => {
    const grade = grades.find(({id}) => id === gradeId)
    await openSectionForm(page, grade && {grade})
  }
  const first = {key: 'first', label: t('Add Section'), icon: plusIcon, onPick: () => void addFirst()}
  const sheet = {loads, allLabel, onPick, whenEmpty: mayAdd ? [first] : []}
  if (gradeId) {
    const own = sections.filter(section => section.grade_id === gradeId)
    return <Sections {...sheet} title={t('Select Section')} sections={own} />
  }
  const filled = groupSectionsByGrade(sections, grades).filter(grade => grade.sections.length > 0)
  return <GradeThenSection {...sheet} grades={filled} />
}

interface SheetProps {
  loads: Loads
  allLabel: string | undefined
  onPick: (section: SectionChoice) => void
  /** For an empty list: the button that adds the first section, for users who may do so. */
  whenEmpty?: readonly PickerSheetOption[]
}

/** Asks for the grade first, where there are several. */
function GradeThenSection({grades, ...sheet}: SheetProps & {grades: readonly GradeGroup<SectionChoice>[]}) {
  const {t} = useTexts()
  const [openId, setOpenId] = useState<string>()
  const open = grades.length === 1 ? grades[0] : grades.find(({id}) => id === openId)
  if (open) {
    const goBack = grades.length > 1 ? () => setOpenId(undefined) : undefined
    // Without a choice of grade before, the title says what is asked.
    const title = goBack ? open.name : `${t('Select Section')} — ${open.name}`
    return <Sections {...sheet} title={title} sections={open.sections} onBack={goBack} />
  }
  return (
    <PickerSheet
      title={t('Select grade')}
      icon={graduationCapIcon}
      emptyText={t('No sections')}
      loads={sheet.loads}
      options={[
        ...grades.map(({id, name, sections}) => ({
          key: id,
          label: name,
          detail: t('{count} sections', {count: sections.length}),
          onPick: () => setOpenId(id),
        })),
        ...(grades.length === 0 ? (sheet.whenEmpty ?? []) : []),
      ]}
    />
  )
}

interface SectionsProps extends SheetProps {
  title: string
  sections: readonly SectionChoice[]
  onBack?: (() => void) | undefined
}

function Sections({title, sections, loads, allLabel, onPick, whenEmpty = [], onBack}: SectionsProps) {
  const {t} = useTexts()
  const all = {key: '', label: allLabel ?? '', icon: listChecksIcon, onPick: () => onPick({id: '', name: ''})}
  const options = sections.map(section => ({
    key: section.id,
    label: section.name,
    detail: placesOf(section),
    onPick: () => onPick(section),
  }))
  return (
    <PickerSheet
      title={title}
      leading={
        onBack ? <IconButton icon={arrowLeftIcon} label={t('Back')} onPress={onBack} directional /> : null
      }
      icon={doorIcon}
      emptyText={t('No sections')}
      loads={loads}
      options={[...(allLabel ? [all] : []), ...options, ...(sections.length === 0 ? whenEmpty : [])]}
    />
  )
}

/** The number of students and of places, where those are limited. */
const placesOf = ({student_count, capacity}: SectionChoice): string | undefined =>
  typeof capacity === 'number' ? isolatedText(`${student_count} / ${capacity}`) : undefined
