import {View} from 'react-native'
import {Button} from '#/components/Button'
import {EmptyStateView} from '#/components/EmptyStateView'
import {ErrorNotice} from '#/components/ErrorNotice'
import {showLoadingOverlay} from '#/components/floating/loadingOverlay'
import {showConfirmDialog} from '#/components/floating/showConfirmDialog'
import {showAppSnackbar} from '#/components/floating/snackbar'
import {tellFailure} from '#/components/floating/tellFailure'
import {SelectionField} from '#/components/SelectionField'
import {showIconChoiceSheet} from '#/components/showIconChoiceSheet'
import {TintedNoticeRow} from '#/components/TintedNoticeRow'
import {offerLessons} from '#/features/teacher-assignments/offerLessons'
import type {SlotFormExtra} from '#/features/timetable/routes'
import {SectionTeachersBloc} from '#/features/timetable/SectionTeachersBloc'
import {showSectionTeacherPicker} from '#/features/timetable/showSectionTeacherPicker'
import type {SlotForm} from '#/features/timetable/useSlotForm'
import {bookOpenIcon} from '#/icons/bookOpenIcon'
import {chalkboardTeacherIcon} from '#/icons/chalkboardTeacherIcon'
import {warningIcon} from '#/icons/warningIcon'
import {subjectCoversTerm} from '#/school/subjects/SubjectItem'
import {SubjectsBloc} from '#/school/subjects/SubjectsBloc'
import {TeacherAssignmentsBloc} from '#/school/teacher-assignments/TeacherAssignmentsBloc'
import {staffDisplayName} from '#/school/users/records'
import {hasPermission} from '#/session/permissions'
import {useSession} from '#/session/useSession'
import {Router} from '#/shell/router/Router'
import {service} from '#/shell/service'
import {useTexts} from '#/shell/texts/useTexts'
import {stacked} from '#/shell/theme/layouts'
import {useColors} from '#/shell/theme/useColors'
import {useHolder, useHolderState, usePage} from '#/state/useHolder'
import {useLoads} from '#/state/useLoads'

interface SlotTeachingFieldsProps {
  form: SlotForm
  extra: SlotFormExtra
}

/** The subject and the teacher of a lesson. */
export function SlotTeachingFields({form, extra}: SlotTeachingFieldsProps) {
  return (
    <>
      <SubjectField form={form} gradeId={extra.gradeId} />
      <TeacherField form={form} />
      <StrangerNotice form={form} sectionId={extra.sectionId} />
    </>
  )
}

function SubjectField({form, gradeId}: {form: SlotForm; gradeId: string | undefined}) {
  const {t} = useTexts()
  const page = usePage()
  const holder = useHolder(SubjectsBloc)
  const {subjects} = useHolderState(holder)
  const {status, error, reload} = useLoads(holder, 'subjects')
  const {termId, subjectId} = form.draft
  const offered = subjects.filter(subject => subjectCoversTerm(subject, termId))
  const pick = async () => {
    const picked = await showIconChoiceSheet(page, {
      title: t('Select a subject'),
      icon: bookOpenIcon,
      options: offered,
      ...(subjectId && {chosenId: subjectId}),
    })
    if (picked) form.changeSubject(picked.id)
  }
  if (!termId) return <EmptyStateView message={t('Select a term first')} />
  if (status === 'failure') return <ErrorNotice error={error} onRetry={() => void reload()} />
  if (status === 'success' && offered.length === 0) {
    return (
      <EmptyStateView
        message={t('No subjects')}
        actionLabel={t('Add subject')}
        onAction={() => void service(Router).push('/supervisor/subjects', {gradeId})}
      />
    )
  }
  return (
    <SelectionField
      label={t('Subject')}
      isRequired
      icon={bookOpenIcon}
      hint={t('Select a subject')}
      value={offered.find(({id}) => id === subjectId)?.name}
      isLoading={status === 'loading' && offered.length === 0}
      onPress={pick}
    />
  )
}

function TeacherField({form: {draft, change, assignedTeacherIds}}: {form: SlotForm}) {
  const {t} = useTexts()
  const page = usePage()
  const holder = useHolder(SectionTeachersBloc)
  const {teachers} = useHolderState(holder)
  const {status, error, reload} = useLoads(holder, 'teachers', 'assignments')
  const mayAdd = hasPermission(useSession(), 'USER_INVITE')
  const {subjectId, teacherId} = draft
  const teacher = teachers.find(({id}) => id === teacherId)
  const pick = async () => {
    const assigned = assignedTeacherIds(subjectId)
    const picked = await showSectionTeacherPicker(page, {assigned, chosenId: teacherId})
    if (picked) change({teacherId: picked.id})
  }
  if (status === 'failure') return <ErrorNotice error={error} onRetry={() => void reload()} />
  if (status === 'success' && teachers.length === 0 && mayAdd) {
    return (
      <EmptyStateView
        message={t('No teachers')}
        actionLabel={t('Add Teacher')}
        onAction={() => void service(Router).push('/supervisor/users/create', ['TEACHER'])}
      />
    )
  }
  return (
    <SelectionField
      label={`${t('field.teacher')} (${t('Optional')})`}
      icon={chalkboardTeacherIcon}
      hint={t(subjectId ? 'slotForm.noTeacher' : 'Select a subject first')}
      isDisabled={!subjectId}
      value={teacher && staffDisplayName(teacher)}
      isLoading={status === 'loading' && teachers.length === 0}
      onPress={pick}
    />
  )
}

/** Says that a teacher is not linked to the subject in the section yet, and offers to do that. */
function StrangerNotice({form, sectionId}: {form: SlotForm; sectionId: string}) {
  const {t} = useTexts()
  const page = usePage()
  const colors = useColors()
  const {currentAcademicYearId: yearId} = useSession()
  const teachers = useHolder(SectionTeachersBloc)
  const {status} = useLoads(teachers, 'assignments')
  const assignments = useHolder(TeacherAssignmentsBloc)
  const {subjectId, teacherId} = form.draft
  const isStranger = teacherId && !form.assignedTeacherIds(subjectId).includes(teacherId)
  if (!subjectId || !yearId || !isStranger || status !== 'success') return null

  const assign = async () => {
    const isSure = await showConfirmDialog(page, {
      title: t('Assign to this subject'),
      message: t('Assign this teacher to the selected subject/section?'),
      confirmLabel: t('Assign to this subject'),
    })
    if (!isSure) return
    const place = {teacher_user_id: teacherId, section_id: sectionId, academic_year_id: yearId}
    // Until the new link is loaded, the form would refuse to save the lesson.
    const uncover = showLoadingOverlay()
    try {
      await assignments.assignTeacherToSubject({...place, added: [subjectId]})
      await teachers.reload('assignments')
      showAppSnackbar(t('Teacher assigned'), 'success')
    } catch {
      // The failure has been told.
      void teachers.reload('assignments')
      return
    } finally {
      uncover()
    }
    const teacher = teachers.state.teachers.find(({id}) => id === teacherId)
    if (!teacher) return
    const links = [{sectionId, subjectIds: [subjectId]}]
    // Only lessons without a teacher are offered: a colleague keeps theirs.
    await offerLessons(page, {
      id: teacherId,
      name: staffDisplayName(teacher),
      yearId,
      links,
      isOnlyFree: true,
    }).catch(tellFailure)
  }
  return (
    <View style={stacked.tiny}>
      <TintedNoticeRow
        icon={warningIcon}
        color={colors.amber}
        text={t('This teacher is not assigned to the selected subject')}
      />
      <Button look="plain" isFlush label={t('Assign to this subject')} onPress={() => void assign()} />
    </View>
  )
}
