import {View} from 'react-native'
import {Button} from '#/components/Button'
import {EmptyStateView} from '#/components/EmptyStateView'
import {ErrorNotice} from '#/components/ErrorNotice'
import {useLoadingOverlay} from '#/components/floating/loadingOverlay'
import {openSheet} from '#/components/floating/openSheet'
import {showConfirmDialog} from '#/components/floating/showConfirmDialog'
import {showAppSnackbar} from '#/components/floating/snackbar'
import {PickerSheet} from '#/components/PickerSheet'
import {SelectionField} from '#/components/SelectionField'
import {showIconChoiceSheet} from '#/components/showIconChoiceSheet'
import {TintedNoticeRow} from '#/components/TintedNoticeRow'
import {subjectCoversTerm} from '#/features/subjects/SubjectItem'
import {SubjectsBloc} from '#/features/subjects/SubjectsBloc'
import {TeacherAssignmentsBloc} from '#/features/teacher-assignments/TeacherAssignmentsBloc'
import type {SlotFormExtra} from '#/features/timetable/routes'
import {SectionTeachersBloc} from '#/features/timetable/SectionTeachersBloc'
import type {SlotForm} from '#/features/timetable/useSlotForm'
import {staffDisplayName} from '#/features/users/records'
import {bookOpenIcon} from '#/icons/bookOpenIcon'
import {chalkboardTeacherIcon} from '#/icons/chalkboardTeacherIcon'
import {prohibitIcon} from '#/icons/prohibitIcon'
import {warningIcon} from '#/icons/warningIcon'
import {useSession} from '#/session/useSession'
import {Router} from '#/shell/router/Router'
import {service} from '#/shell/service'
import {useTexts} from '#/shell/texts/useTexts'
import {useColors} from '#/shell/theme/useColors'
import {useHolder, useHolderState, usePage} from '#/state/useHolder'
import {useLoads} from '#/state/useLoads'

interface SlotTeachingFieldsProps {
  form: SlotForm
  extra: SlotFormExtra
}

/** What is taught, and by whom. */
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
  const colors = useColors()
  const holder = useHolder(SectionTeachersBloc)
  const {teachers} = useHolderState(holder)
  const {status, error, reload} = useLoads(holder, 'teachers', 'assignments')
  const {subjectId, teacherId} = draft
  const assigned = assignedTeacherIds(subjectId)
  const inOrder = teachers
    .map(teacher => ({
      id: teacher.id,
      name: staffDisplayName(teacher),
      isAssigned: assigned.includes(teacher.id),
    }))
    .sort((one, other) =>
      one.isAssigned === other.isAssigned ? one.name.localeCompare(other.name) : one.isAssigned ? -1 : 1,
    )
  const pick = async () => {
    const none = {
      key: '',
      label: t('None'),
      icon: prohibitIcon,
      color: colors.mutedText,
      isChosen: !teacherId,
    }
    const picked = await openSheet<{id: string | undefined}>(page, close => (
      <PickerSheet
        title={t('Teacher')}
        icon={chalkboardTeacherIcon}
        options={[
          {...none, onPick: () => close({id: undefined})},
          ...inOrder.map(({id, name, isAssigned}) => ({
            key: id,
            label: name,
            detail: isAssigned ? undefined : t('not assigned'),
            isChosen: id === teacherId,
            onPick: () => close({id}),
          })),
        ]}
      />
    ))
    if (picked) change({teacherId: picked.id})
  }
  if (status === 'failure') return <ErrorNotice error={error} onRetry={() => void reload()} />
  return (
    <SelectionField
      label={`${t('Teacher')} (${t('Optional')})`}
      icon={chalkboardTeacherIcon}
      hint={t(subjectId ? 'None' : 'Select a subject first')}
      isDisabled={!subjectId}
      value={inOrder.find(({id}) => id === teacherId)?.name}
      isLoading={status === 'loading' && inOrder.length === 0}
      onPress={pick}
    />
  )
}

/** Says that somebody does not teach the subject in the section yet, and mends that. */
function StrangerNotice({form, sectionId}: {form: SlotForm; sectionId: string}) {
  const {t} = useTexts()
  const page = usePage()
  const colors = useColors()
  const {currentAcademicYearId: yearId} = useSession()
  const teachers = useHolder(SectionTeachersBloc)
  const {status} = useLoads(teachers, 'assignments')
  const assignments = useHolder(TeacherAssignmentsBloc)
  useLoadingOverlay(useHolderState(assignments, ({saving}) => saving))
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
    try {
      await assignments.assignTeacherToSubject({...place, added: [subjectId]})
      showAppSnackbar(t('Teacher assigned'), 'success')
    } catch {
      // The user has been told.
    }
    await teachers.reload('assignments')
  }
  return (
    <View style={{gap: 4}}>
      <TintedNoticeRow
        icon={warningIcon}
        color={colors.amber}
        text={t('This teacher is not assigned to the selected subject')}
      />
      <View style={{alignItems: 'flex-start'}}>
        <Button look="plain" label={t('Assign to this subject')} onPress={() => void assign()} />
      </View>
    </View>
  )
}
