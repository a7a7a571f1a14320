import {showConfirmDialog} from '#/components/floating/showConfirmDialog'
import {isolatedName} from '#/components/format/isolatedText'
import {listText} from '#/components/format/listText'
import {userRoleLabel} from '#/components/format/userRoleLabel'
import {StudentsRepository} from '#/school/students/StudentsRepository'
import {isStaff, peopleWithPhone} from '#/school/users/peopleWithPhone'
import {UsersRepository} from '#/school/users/UsersRepository'
import {fullNameOf} from '#/session/fullNameOf'
import {hasPermission} from '#/session/permissions'
import {SessionCubit} from '#/session/SessionCubit'
import {service} from '#/shell/service'
import type {Texts} from '#/shell/texts/Texts'
import type {PageScope} from '#/state/useHolder'

interface Parent {
  readonly id: string
  readonly first_name: string | null
  readonly last_name: string | null
  readonly auth: {readonly phone: string | null} | null
}

/**
 * Asks whose the new number of a parent is: whoever has it signs in to the account, which may also be a teacher's, or
 * that of another family whose number was copied from the row above. `studentId` says from whose page it is changed.
 */
export async function confirmParentPhone(
  page: PageScope,
  texts: Texts,
  parent: Parent,
  studentId?: string,
): Promise<boolean> {
  const {t} = texts
  const phone = parent.auth?.phone
  if (!phone) return true
  const seesStudents = hasPermission(service(SessionCubit).state, 'STUDENT_VIEW')
  const [links, people] = await Promise.all([
    seesStudents ? service(StudentsRepository).listParentLinksOfParent(parent.id) : [],
    peopleWithPhone(service(UsersRepository), phone),
  ])
  const children = links.filter(link => link.student_user_id !== studentId)
  const others = [
    ...children.map(({student}) => isolatedName(fullNameOf(student))),
    ...people
      .filter(isStaff)
      .map(one => `${isolatedName(fullNameOf(one))} (${userRoleLabel(one.role, texts)})`),
  ]
  const names = listText(others, texts)
  return showConfirmDialog(page, {
    title: t('parent.phone.ask'),
    subject: fullNameOf(parent),
    message: [names && t('parent.phone.others', {names}), t('parent.phone.whose')].filter(Boolean).join('\n'),
    confirmLabel: t('parent.phone.same'),
  })
}
