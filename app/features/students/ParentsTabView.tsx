import {UsersListView} from '#/school/users/UsersListView'

/** The accounts of the students' parents. */
export const ParentsTabView = () => (
  <UsersListView
    title="Parents"
    roles={['PARENT']}
    searchHint="Search parents..."
    emptyText="No parents found"
    addLabel="Add Parent"
    allowedRoles={['STUDENT', 'PARENT']}
    initialRole="PARENT"
  />
)
