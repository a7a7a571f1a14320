import {View} from 'react-native'
import type {Role} from '#/api/types.generated'
import {NavigationTile} from '#/components/NavigationTile'
import {chalkboardTeacherIcon} from '#/icons/chalkboardTeacherIcon'
import {shieldCheckIcon} from '#/icons/shieldCheckIcon'
import {UsersListView} from '#/school/users/UsersListView'
import {invitableStaffRoles, permissionCodesIn} from '#/session/permissions'
import {useSession} from '#/session/useSession'
import {Router} from '#/shell/router/Router'
import {service} from '#/shell/service'
import {useTexts} from '#/shell/texts/useTexts'
import {space} from '#/shell/theme/measures'

/** The school's staff. */
export function StaffTabPage() {
  return (
    <UsersListView
      title="Staff"
      roles={invitableStaffRoles(useSession()) as readonly Role[]}
      searchHint="Search staff..."
      emptyText="No staff found"
      addLabel="Add Staff"
      header={<WhatStaffDo />}
    />
  )
}

/** The buttons for the pages about roles and about teachers' classes. */
function WhatStaffDo() {
  const {t} = useTexts()
  const session = useSession()
  const mayGiveRoles = permissionCodesIn(session, ['ROLE_MANAGE', 'USER_ROLE_ASSIGN'])
  return (
    <View style={{gap: space.small, paddingBottom: space.medium}}>
      {mayGiveRoles ? (
        <NavigationTile
          icon={shieldCheckIcon}
          title={t('Roles & Permissions')}
          onPress={() => service(Router).push('/supervisor/roles')}
        />
      ) : null}
      {session.schoolManagementEnabled ? (
        <NavigationTile
          icon={chalkboardTeacherIcon}
          title={t('Teacher Assignments')}
          onPress={() => service(Router).push('/supervisor/teacher-assignments')}
        />
      ) : null}
    </View>
  )
}
