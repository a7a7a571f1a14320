import {Button} from '#/components/Button'
import {useLoadingOverlay} from '#/components/floating/loadingOverlay'
import {InfoRow} from '#/components/InfoRow'
import {SurfaceCard} from '#/components/SurfaceCard'
import {Text} from '#/components/Text'
import {useForm} from '#/components/useForm'
import {LinkedParentsSection} from '#/features/students/LinkedParentsSection'
import {ParentsSection} from '#/features/user-form/ParentsSection'
import {fillFormFromStudentProfile, studentChangesOf, userChangesOf} from '#/features/user-form/requests'
import {StudentFormCubit} from '#/features/user-form/StudentFormCubit'
import {CustomFieldsSection, HealthSection, PersonalSection} from '#/features/user-form/StudentSections'
import {UserFormScreen} from '#/features/user-form/UserFormScreen'
import {hashIcon} from '#/icons/hashIcon'
import {identificationCardIcon} from '#/icons/identificationCardIcon'
import {classNameOf, type StudentSummary} from '#/school/students/records'
import {StudentsBloc} from '#/school/students/StudentsBloc'
import type {ScreenProps} from '#/shell/router/Route'
import {Router} from '#/shell/router/Router'
import {useReturn} from '#/shell/router/shown'
import {service} from '#/shell/service'
import {useTexts} from '#/shell/texts/useTexts'
import {stacked} from '#/shell/theme/layouts'
import {space} from '#/shell/theme/measures'
import {useHolder, useHolderState, useLoad} from '#/state/useHolder'

/** Changes a student's record. */
export function EditStudentScreen({extra}: ScreenProps<StudentSummary>) {
  const {t} = useTexts()
  const students = useHolder(StudentsBloc)
  const choices = useHolder(StudentFormCubit)
  const {currentStudent, saving} = useHolderState(students)
  const student = currentStudent ?? extra
  const opened = fillFormFromStudentProfile(student)
  useLoadingOverlay(saving)
  useLoad(() => students.loadStudent(extra.id))
  // The enrollments are changed on a page of their own.
  useReturn(() => students.reload('currentStudent'))
  useLoad(() => choices.loadCustomFields())
  const form = useForm(['user-save', student.user_id], opened)
  const save = async () => {
    const ofStudent = studentChangesOf(student.id, opened, choices.withoutGone(form.fields))
    const ofAccount = userChangesOf(student.user_id, opened, form.fields)
    if (ofStudent || ofAccount) await students.updateStudent(ofStudent ?? {id: student.id}, ofAccount)
  }
  return (
    <UserFormScreen
      form={form}
      title={t('Edit Student')}
      checkedAs={{isNew: false}}
      save={save}
      storedPhotoId={opened.avatar_file_id}
    >
      <RegistrationCard student={student} />
      <ParentsSection />
      <PersonalSection />
      <HealthSection />
      <CustomFieldsSection />
      <LinkedParentsSection student={student} />
    </UserFormScreen>
  )
}

/** The enrollment, which is changed on another page. */
function RegistrationCard({student}: {student: StudentSummary}) {
  const {t} = useTexts()
  return (
    <SurfaceCard padding={space.large} style={stacked.medium}>
      <InfoRow icon={hashIcon} label={t('Student Number')} value={student.student_number} />
      <InfoRow
        icon={identificationCardIcon}
        label={t('enroll.registration')}
        value={classNameOf(student) || t('Without grade')}
      />
      <Text variant="caption" tone="muted">
        {t('enroll.manageHint')}
      </Text>
      <Button
        isWide
        look="tinted"
        label={t('enroll.open')}
        onPress={() => service(Router).push('/supervisor/students/enrollments', student)}
      />
    </SurfaceCard>
  )
}
