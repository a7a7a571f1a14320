import {showConfirmDialog} from '#/components/floating/showConfirmDialog'
import {isolatedName} from '#/components/format/isolatedText'
import {listText} from '#/components/format/listText'
import {StudentsRepository} from '#/school/students/StudentsRepository'
import {nameWithRole} from '#/school/users/nameWithRole'
import {isStaff, peopleWithPhone} from '#/school/users/peopleWithPhone'
import {type SchoolUserRecord, staffDisplayName} from '#/school/users/records'
import {UsersRepository} from '#/school/users/UsersRepository'
import {fullNameOf} from '#/session/fullNameOf'
import {hasPermission} from '#/session/permissions'
import {SessionCubit} from '#/session/SessionCubit'
import {service} from '#/shell/service'
import type {Texts} from '#/shell/texts/Texts'
import type {PageScope} from '#/state/useHolder'

/**
 * Asks whose a parent's new number is: its owner can then sign in to the account, which may also be a teacher's, or
 * that of another family whose number was copied from the row above. `studentId` is the child of the page.
 */
export async function confirmParentPhone(
  page: PageScope,
  texts: Texts,
  parent: Pick<SchoolUserRecord, 'id' | 'first_name' | 'last_name' | 'auth'>,
  phone: string,
  studentId?: string,
): Promise<boolean> {
  const {t} = texts
  const before = parent.auth?.phone
  const seesStudents = hasPermission(service(SessionCubit).state, 'STUDENT_VIEW')
  const [links, people] = await Promise.all([
    seesStudents ? service(StudentsRepository).listParentLinksOfParent(parent.id) : [],
    peopleWithPhone(service(UsersRepository), before || phone),
  ])
  const staff = people.filter(isStaff)
  // A first number shuts nobody out, so it is asked about only if a member of the staff has it too.
  if (!before && staff.length === 0) return true
  const children = links.filter(link => link.student_user_id !== studentId)
  const others = [
    ...children.map(({student}) => isolatedName(fullNameOf(student))),
    ...staff.map(one => nameWithRole(one, texts)),
  ]
  const names = listText(others, texts)
  return showConfirmDialog(page, {
    title: t('parent.phone.ask', {name: staffDisplayName(parent)}),
    subject: phone,
    message: [names && t('parent.phone.others', {names}), t('parent.phone.whose')].filter(Boolean).join('\n'),
    confirmLabel: t('parent.phone.same'),
  })
}
