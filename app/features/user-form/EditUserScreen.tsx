import {useFeedback} from '#/components/floating/useFeedback'
import {UserScopesSection} from '#/features/roles/UserScopesSection'
import {ClassLinksSection} from '#/features/user-form/ClassLinksSection'
import {ContactSections} from '#/features/user-form/ContactSections'
import {formOfUser, userChangesOf} from '#/features/user-form/requests'
import {UserForm} from '#/features/user-form/UserForm'
import type {UserFormState} from '#/features/user-form/UserFormState'
import {RolesBloc} from '#/features/users/RolesBloc'
import type {SchoolUserRecord} from '#/features/users/records'
import {hasPermission} from '#/session/permissions'
import {useSession} from '#/session/useSession'
import type {ScreenProps} from '#/shell/router/Route'
import {useTexts} from '#/shell/texts/useTexts'
import {useHolder} from '#/state/useHolder'

/** Changes somebody whom the school knows. */
export function EditUserScreen({extra: user}: ScreenProps<SchoolUserRecord>) {
  const {t} = useTexts()
  const roles = useHolder(RolesBloc)
  const mayAssign = hasPermission(useSession(), 'USER_ROLE_ASSIGN')
  useFeedback(roles)
  const opened = formOfUser(user)
  const save = async (form: UserFormState) => {
    const changes = userChangesOf(user.id, opened, form)
    if (changes) await roles.updateUser(changes)
  }
  return (
    <UserForm
      title={() => t('Edit User')}
      opened={opened}
      checkedAs={{isNew: false}}
      savedId={user.id}
      save={save}
    >
      <ContactSections userId={user.id} />
      {user.role === 'TEACHER' ? <ClassLinksSection teacherId={user.id} /> : null}
      {user.role === 'SUPERVISOR' && mayAssign ? <UserScopesSection userId={user.id} canEdit /> : null}
    </UserForm>
  )
}
