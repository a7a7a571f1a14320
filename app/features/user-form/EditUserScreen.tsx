import {ErrorView} from '#/components/ErrorView'
import {useFeedback} from '#/components/floating/useFeedback'
import {Screen} from '#/components/Screen'
import {SkeletonList} from '#/components/SkeletonList'
import {useForm} from '#/components/useForm'
import {UserScopesSection} from '#/features/roles/UserScopesSection'
import {ParentChildrenSection} from '#/features/students/ParentChildrenSection'
import {ClassLinksSection} from '#/features/user-form/ClassLinksSection'
import {ContactSections} from '#/features/user-form/ContactSections'
import {EditStudentScreen} from '#/features/user-form/EditStudentScreen'
import {fillFormFromUser, userChangesOf} from '#/features/user-form/requests'
import {UserFormScreen} from '#/features/user-form/UserFormScreen'
import {confirmParentPhone} from '#/school/students/confirmParentPhone'
import {StudentsBloc} from '#/school/students/StudentsBloc'
import {RolesBloc} from '#/school/users/RolesBloc'
import type {SchoolUserRecord} from '#/school/users/records'
import {hasPermission} from '#/session/permissions'
import {useSession} from '#/session/useSession'
import type {ScreenProps} from '#/shell/router/Route'
import {useTexts} from '#/shell/texts/useTexts'
import {useHolder, useHolderState, useLoad, useOwnHolder, usePage} from '#/state/useHolder'
import {useLoads} from '#/state/useLoads'

/** Changes a person's account. */
export const EditUserScreen = ({extra: user}: ScreenProps<SchoolUserRecord>) =>
  user.role === 'STUDENT' ? <EditStudentOf userId={user.id} /> : <EditUser user={user} />

function EditStudentOf({userId}: {userId: string}) {
  const {t} = useTexts()
  const students = useOwnHolder(() => new StudentsBloc())
  const {currentStudent} = useHolderState(students)
  const {status, error, reload} = useLoads(students, 'currentStudent')
  useLoad(() => students.loadStudentProfile(userId), [userId])
  if (currentStudent) return <EditStudentScreen extra={currentStudent} />
  return (
    <Screen title={t('Edit Student')}>
      {status === 'loading' ? (
        <SkeletonList count={4} itemHeight={96} />
      ) : (
        <ErrorView
          error={error}
          {...(status === 'success' && {message: t('student.profileLoadFailed')})}
          onRetry={reload}
        />
      )}
    </Screen>
  )
}

function EditUser({user}: {user: SchoolUserRecord}) {
  const texts = useTexts()
  const page = usePage()
  const roles = useHolder(RolesBloc)
  const session = useSession()
  const mayAssign = hasPermission(session, 'USER_ROLE_ASSIGN')
  const mayLink = hasPermission(session, 'USER_INVITE')
  const maySetClasses = hasPermission(session, 'TEACHING_ASSIGNMENT_MANAGE')
  useFeedback(roles)
  const opened = fillFormFromUser(user)
  const form = useForm(['user-save', user.id], opened)
  const askFirst = async () => {
    const phone = userChangesOf(user.id, opened, form.fields)?.phone
    return user.role !== 'PARENT' || !phone || confirmParentPhone(page, texts, user, phone)
  }
  const save = async () => {
    const changes = userChangesOf(user.id, opened, form.fields)
    if (changes) await roles.updateUser(changes)
  }
  return (
    <UserFormScreen
      form={form}
      title={texts.t('Edit User')}
      checkedAs={{isNew: false}}
      askFirst={askFirst}
      save={save}
      storedPhotoId={opened.avatar_file_id}
    >
      <ContactSections userId={user.id} />
      {user.role === 'TEACHER' && maySetClasses ? <ClassLinksSection teacher={user} /> : null}
      {user.role === 'PARENT' ? <ParentChildrenSection canEdit={mayLink} parentUserId={user.id} /> : null}
      {user.role === 'SUPERVISOR' && mayAssign ? <UserScopesSection userId={user.id} canEdit /> : null}
    </UserFormScreen>
  )
}
