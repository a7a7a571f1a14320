import type {Role} from '#/api/types.generated'
import {UsersListView} from '#/features/users/UsersListView'
import {invitableStaffRoles} from '#/session/permissions'
import {useSession} from '#/session/useSession'

/** Everybody who works at the school. */
export function StaffScreen() {
  return (
    <UsersListView
      title="Staff"
      roles={invitableStaffRoles(useSession()) as readonly Role[]}
      searchHint="Search staff..."
      emptyText="No staff found"
      addLabel="Add Staff"
    />
  )
}
