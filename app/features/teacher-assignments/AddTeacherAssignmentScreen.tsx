import {CheckRow} from '#/components/CheckRow'
import {EmptyStateView} from '#/components/EmptyStateView'
import {ErrorNotice} from '#/components/ErrorNotice'
import {FormScreen} from '#/components/FormScreen'
import {openSheet} from '#/components/floating/openSheet'
import {showAppSnackbar, showFieldRequiredWarning} from '#/components/floating/snackbar'
import {useFeedback} from '#/components/floating/useFeedback'
import {subjectTermsLabel} from '#/components/format/termLabels'
import {SectionHeader} from '#/components/SectionHeader'
import {SelectionField} from '#/components/SelectionField'
import {Spinner} from '#/components/Spinner'
import {Text} from '#/components/Text'
import {useForm} from '#/components/useForm'
import {offerLessons} from '#/features/teacher-assignments/offerLessons'
import {chalkboardTeacherIcon} from '#/icons/chalkboardTeacherIcon'
import {doorIcon} from '#/icons/doorIcon'
import type {SectionChoice} from '#/school/academic/records'
import {showSectionPickerSheet} from '#/school/academic/showSectionPickerSheet'
import {useSections} from '#/school/academic/useSections'
import {classNameOf} from '#/school/students/records'
import {SubjectsBloc} from '#/school/subjects/SubjectsBloc'
import {TeacherAssignmentsBloc} from '#/school/teacher-assignments/TeacherAssignmentsBloc'
import {PeopleSearchSheet} from '#/school/users/PeopleSearchSheet'
import {RolesBloc} from '#/school/users/RolesBloc'
import {type SchoolUserRecord, staffDisplayName} from '#/school/users/records'
import {useLeavePage} from '#/session/useLeavePage'
import {useLoadOfYear} from '#/session/useLoadOfYear'
import {useSession} from '#/session/useSession'
import {Router} from '#/shell/router/Router'
import {useReturn} from '#/shell/router/shown'
import {service} from '#/shell/service'
import {useTexts} from '#/shell/texts/useTexts'
import {type PageScope, useHolder, useHolderState, useLoad, usePage} from '#/state/useHolder'
import {useLoads} from '#/state/useLoads'

interface Assignment {
  readonly teacher: SchoolUserRecord | undefined
  readonly section: SectionChoice | undefined
  readonly subjectIds: readonly string[]
}

const nothingChosen: Assignment = {teacher: undefined, section: undefined, subjectIds: []}

/** Gives a teacher further subjects in a section. */
export function AddTeacherAssignmentScreen() {
  const {t} = useTexts()
  const page = usePage()
  const assignments = useHolder(TeacherAssignmentsBloc)
  const leave = useLeavePage()
  const {currentAcademicYearId} = useSession()
  const form = useForm(['teacher-assignment', undefined], nothingChosen)
  const {teacher, section, subjectIds} = form.fields
  useFeedback(assignments)
  const save = async () => {
    if (!teacher) return showFieldRequiredWarning(t('field.teacher'))
    if (!section) return showFieldRequiredWarning(t('Section'))
    if (subjectIds.length === 0) return showFieldRequiredWarning(t('Subject'))
    if (!currentAcademicYearId) return showAppSnackbar(t('Select Academic Year'), 'warning')
    await assignments.assignTeacherToSubject({
      teacher_user_id: teacher.id,
      section_id: section.id,
      academic_year_id: currentAcademicYearId,
      added: subjectIds,
    })
    showAppSnackbar(t('Assignment created successfully'), 'success')
    await offerLessons(page, {
      id: teacher.id,
      name: staffDisplayName(teacher),
      yearId: currentAcademicYearId,
      links: [{sectionId: section.id, subjectIds}],
    })
    leave()
  }
  return (
    <FormScreen form={form} title={t('Add Assignment')} onSave={save}>
      <SectionHeader title={t('Assignment Details')}>
        <TeacherChoice teacher={teacher} onChange={teacher => form.change({teacher})} />
        <SectionField section={section} onChange={section => form.change({section, subjectIds: []})} />
        {section ? (
          <SubjectChoice
            key={section.id}
            section={section}
            chosen={subjectIds}
            onChange={subjectIds => form.change({subjectIds})}
          />
        ) : null}
      </SectionHeader>
    </FormScreen>
  )
}

interface TeacherChoiceProps {
  teacher: SchoolUserRecord | undefined
  onChange: (teacher: SchoolUserRecord) => void
}

function TeacherChoice({teacher, onChange}: TeacherChoiceProps) {
  const {t} = useTexts()
  const page = usePage()
  const people = useHolder(RolesBloc)
  const {total} = useHolderState(people, ({users}) => users)
  const {status} = useLoads(people, 'users')
  useLoad(() => people.loadUsers({roles: ['TEACHER']}))
  useReturn(() => people.reload('users'))
  if (status === 'success' && total === 0) {
    return (
      <EmptyStateView
        message={t('No teachers')}
        actionLabel={t('Add Teacher')}
        onAction={() => service(Router).push('/supervisor/users/create', ['TEACHER'])}
      />
    )
  }
  const pick = async () => {
    const picked = await pickTeacher(page)
    if (picked) onChange(picked)
  }
  return (
    <SelectionField
      isRequired
      label={t('field.teacher')}
      hint={t('Select Teacher')}
      icon={chalkboardTeacherIcon}
      value={teacher && staffDisplayName(teacher)}
      onPress={pick}
    />
  )
}

const pickTeacher = (page: PageScope) =>
  openSheet<SchoolUserRecord>(page, close => <TeacherPickerSheet onPick={close} />)

function TeacherPickerSheet({onPick}: {onPick: (teacher: SchoolUserRecord) => void}) {
  const {t} = useTexts()
  return (
    <PeopleSearchSheet
      title={t('Select Teacher')}
      hint={t('Search teachers...')}
      roles={['TEACHER']}
      emptyIcon={chalkboardTeacherIcon}
      detailOf={({auth}) => auth?.phone || auth?.email}
      onPick={onPick}
    />
  )
}

interface SectionFieldProps {
  section: SectionChoice | undefined
  onChange: (section: SectionChoice) => void
}

function SectionField({section, onChange}: SectionFieldProps) {
  const {t} = useTexts()
  const page = usePage()
  const {sections, loads} = useSections()
  if (loads.status === 'success' && sections.length === 0) {
    return (
      <EmptyStateView
        message={t('No sections')}
        actionLabel={t('Add Section')}
        onAction={() => service(Router).push('/supervisor/academic-config/sections')}
      />
    )
  }
  const pick = async () => {
    const picked = await showSectionPickerSheet(page)
    if (picked) onChange(picked)
  }
  return (
    <SelectionField
      isRequired
      label={t('Section')}
      hint={t('Select Section')}
      icon={doorIcon}
      value={section && classNameOf({section})}
      onPress={pick}
    />
  )
}

interface SubjectChoiceProps {
  section: SectionChoice
  chosen: readonly string[]
  onChange: (ids: readonly string[]) => void
}

function SubjectChoice({section, chosen, onChange}: SubjectChoiceProps) {
  const texts = useTexts()
  const {t} = texts
  const holder = useHolder(SubjectsBloc)
  const {subjects} = useHolderState(holder)
  const {status, error, reload} = useLoads(holder, 'subjects')
  const grade_id = section.grade?.id
  useLoadOfYear(academic_year_id => holder.loadSubjects({academic_year_id, grade_id}), [grade_id])
  useReturn(() => holder.reload('subjects'))
  if (status === 'failure') return <ErrorNotice error={error} onRetry={reload} />
  if (status !== 'success') return <Spinner size={24} />
  if (subjects.length === 0) {
    return (
      <EmptyStateView
        message={t('No subjects')}
        actionLabel={t('Add subject')}
        onAction={() => service(Router).push('/supervisor/subjects', {gradeId: grade_id})}
      />
    )
  }
  return (
    <>
      <Text role="heading" weight="bold">
        {t('Select subject')}
      </Text>
      {subjects.map(subject => (
        <CheckRow
          key={subject.id}
          title={subject.name}
          detail={subject.is_whole_year ? undefined : subjectTermsLabel(subject, texts)}
          value={chosen.includes(subject.id)}
          onChange={isTicked =>
            onChange(isTicked ? [...chosen, subject.id] : chosen.filter(id => id !== subject.id))
          }
        />
      ))}
    </>
  )
}
