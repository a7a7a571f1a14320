import type {SchoolUserFieldsAuth} from '#/school/users/fragments.generated'
import type {SchoolUserListItems, SchoolUserListItemsAuth} from '#/school/users/operations.generated'
import {fullNameOf} from '#/session/fullNameOf'

/** A person's account at the school. The optional fields are only there when it was loaded by itself. */
export interface SchoolUserRecord extends SchoolUserListItems {
  readonly auth: (SchoolUserListItemsAuth & Partial<SchoolUserFieldsAuth>) | null
  readonly is_school_owner?: boolean
  readonly updated_at?: string
}

/** Never empty: somebody without a name is called by phone or e-mail. */
export const staffDisplayName = (user: Pick<SchoolUserRecord, 'id' | 'first_name' | 'last_name' | 'auth'>) =>
  fullNameOf(user) || user.auth?.email || user.auth?.phone || user.id
