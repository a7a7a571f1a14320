import type {Role} from '#/api/types.generated'
import type {SchoolUserRecord} from '#/school/users/records'
import type {UsersRepository} from '#/school/users/UsersRepository'
import {localPhone, normalizePhoneDigits} from '#/session/phone'

/** The people with this phone number, however it is written. */
export async function peopleWithPhone(
  users: UsersRepository,
  phone: string | null | undefined,
): Promise<readonly SchoolUserRecord[]> {
  if (!phone) return []
  const {items} = await users.listSchoolUsers({search: normalizePhoneDigits(phone)}, 0)
  return items.filter(({auth}) => auth?.phone && localPhone(auth.phone) === localPhone(phone))
}

export const isStaff = ({role}: {readonly role: Role}): boolean => role !== 'PARENT' && role !== 'STUDENT'
