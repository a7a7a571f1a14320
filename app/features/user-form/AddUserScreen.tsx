import type {Role} from '#/api/types.generated'
import {useLoadingOverlay} from '#/components/floating/loadingOverlay'
import {showConfirmDialog} from '#/components/floating/showConfirmDialog'
import {useFeedback} from '#/components/floating/useFeedback'
import {schoolToday} from '#/components/format/dates'
import {userRoleLabel} from '#/components/format/userRoleLabel'
import {NewClassLinksSection} from '#/features/user-form/ClassLinksSection'
import {ContactSections} from '#/features/user-form/ContactSections'
import {FeesSection} from '#/features/user-form/FeesSection'
import {NewScopesSection} from '#/features/user-form/NewScopesSection'
import {ParentsSection} from '#/features/user-form/ParentsSection'
import {RegistrationSection} from '#/features/user-form/RegistrationSection'
import {StudentFormCubit} from '#/features/user-form/StudentFormCubit'
import {CustomFieldsSection, HealthSection, PersonalSection} from '#/features/user-form/StudentSections'
import {UserFormScreen} from '#/features/user-form/UserFormScreen'
import {emptyUserForm, type UserFormState} from '#/features/user-form/UserFormState'
import {UserTypeChooser} from '#/features/user-form/UserTypeChooser'
import {useAddStudent} from '#/features/user-form/useAddStudent'
import {useAddUser} from '#/features/user-form/useAddUser'
import {useNewPerson} from '#/features/user-form/useNewPerson'
import {
  type UserFormArguments,
  type UserFormExtra,
  userFormArgumentsIn,
} from '#/features/user-form/userFormArguments'
import {allowedUserTypes} from '#/features/user-form/userTypes'
import {useUserForm} from '#/features/user-form/useUserForm'
import {NoYearView} from '#/school/academic/NoYearView'
import {useLacksYear} from '#/school/academic/useLacksYear'
import {YearEndedNotice} from '#/school/academic/YearEndedNotice'
import {StudentsBloc} from '#/school/students/StudentsBloc'
import {RolesBloc} from '#/school/users/RolesBloc'
import {fullNameOf} from '#/session/fullNameOf'
import {hasPermission} from '#/session/permissions'
import type {SessionState} from '#/session/SessionState'
import {useSession} from '#/session/useSession'
import type {ScreenProps} from '#/shell/router/Route'
import {useTexts} from '#/shell/texts/useTexts'
import {useHolder, useHolderState, useLoad, usePage} from '#/state/useHolder'

/** Adds a person to the school: a student, a parent, or a member of the staff. */
export function AddUserScreen({extra}: ScreenProps<UserFormExtra | undefined>) {
  const texts = useTexts()
  const page = usePage()
  const session = useSession()
  const given = userFormArgumentsIn(extra)
  const types = allowedUserTypes(session, given.allowedRoles)
  const choices = useHolder(StudentFormCubit)
  const {feeTypes} = useHolderState(choices)
  const addUser = useAddUser()
  const addStudent = useAddStudent()
  useFeedback(useHolder(RolesBloc))
  const form = useNewPerson(newPerson(session, given, types))
  const {userType} = form.fields
  const isStudent = userType === 'STUDENT'
  const lacksYear = useLacksYear()
  const askForHead = () =>
    showConfirmDialog(page, {
      title: texts.t('user.head.ask', {name: fullNameOf(form.fields)}),
      message: `${texts.t('user.head.may')} ${texts.t('user.head.stays')}`,
    })
  return (
    <UserFormScreen
      form={form}
      title={texts.t('Create User') + (userType ? ` (${userRoleLabel(userType, texts)})` : '')}
      checkedAs={{isNew: true, feeTypes}}
      askFirst={userType === 'GENERAL_SUPERVISOR' ? askForHead : undefined}
      save={() => (isStudent ? addStudent(form) : addUser(form))}
      isReady={!isStudent || !lacksYear}
      header={
        <>
          {types.length > 1 ? <UserTypeChooser types={types} /> : null}
          {isStudent ? <NoYearView /> : null}
          {isStudent ? <YearEndedNotice /> : null}
        </>
      }
    >
      <SectionsOfType />
    </UserFormScreen>
  )
}

/** Adds a student, and no other person. */
export const AddStudentScreen = () => (
  <AddUserScreen extra={{initialRole: 'STUDENT', allowedRoles: ['STUDENT']}} />
)

const newPerson = (
  {busFeatureEnabled, schoolManagementEnabled}: SessionState,
  {initialRole, gradeId, gradeName = '', sectionId, sectionName = ''}: UserFormArguments,
  types: readonly Role[],
): UserFormState => ({
  ...emptyUserForm,
  userType: types.find(type => type === initialRole) ?? types[0],
  enrollment_date: schoolToday(),
  // A school that only runs buses here adds students who ride on them.
  busSubscription: busFeatureEnabled && !schoolManagementEnabled,
  grade: gradeId ? {id: gradeId, name: gradeName} : undefined,
  section: gradeId && sectionId ? {id: sectionId, name: sectionName} : undefined,
})

/** The sections of the form for the chosen kind of person. */
function SectionsOfType() {
  const session = useSession()
  const {userType} = useUserForm().form
  const mayAssign = hasPermission(session, 'USER_ROLE_ASSIGN')
  const maySetClasses = hasPermission(session, 'TEACHING_ASSIGNMENT_MANAGE')
  if (userType === 'STUDENT') return <NewStudentSections />
  return (
    <>
      <ContactSections />
      {userType === 'TEACHER' && maySetClasses ? <NewClassLinksSection /> : null}
      {userType === 'SUPERVISOR' && mayAssign ? <NewScopesSection /> : null}
    </>
  )
}

function NewStudentSections() {
  const students = useHolder(StudentsBloc)
  const choices = useHolder(StudentFormCubit)
  const maySetFees = hasPermission(useSession(), 'TUITION_VIEW')
  useLoadingOverlay(useHolderState(students, ({saving}) => saving))
  useLoad(() => choices.loadCustomFields())
  return (
    <>
      <RegistrationSection />
      {maySetFees ? <FeesSection /> : null}
      <ParentsSection />
      <PersonalSection />
      <HealthSection />
      <CustomFieldsSection />
    </>
  )
}
