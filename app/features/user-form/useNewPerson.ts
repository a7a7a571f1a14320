import {isolatedText} from '#/components/format/isolatedText'
import {userRoleLabel} from '#/components/format/userRoleLabel'
import {type Form, useForm} from '#/components/useForm'
import type {UserFormState} from '#/features/user-form/UserFormState'
import {classNameOf, studentDisplayName} from '#/school/students/records'
import {StudentsBloc} from '#/school/students/StudentsBloc'
import {RolesBloc} from '#/school/users/RolesBloc'
import {type SchoolUserRecord, staffDisplayName} from '#/school/users/records'
import {fullNameOf} from '#/session/fullNameOf'
import {normalizePhoneNumber} from '#/session/phone'
import {useTexts} from '#/shell/texts/useTexts'
import {useHolder} from '#/state/useHolder'

/** An account, and the details that tell the person from others. */
interface NewPerson {
  readonly id: string
  readonly created_at?: string
  readonly description?: readonly (string | null | undefined)[]
  /** The person's earlier account, with which they go on signing in. */
  readonly knownAs?: SchoolUserRecord | undefined
}

export type NewPersonForm = Form<UserFormState, NewPerson>

/** The form of a new person. */
export function useNewPerson(opened: UserFormState): NewPersonForm {
  const texts = useTexts()
  const students = useHolder(StudentsBloc)
  const people = useHolder(RolesBloc)
  const list = async ({userType, grade, section}: UserFormState): Promise<readonly NewPerson[]> => {
    if (userType === 'STUDENT') {
      const found = await students.listNewest({grade_id: grade?.id, section_id: section?.id})
      return found.map(student => ({
        id: student.user_id,
        created_at: student.created_at,
        description: [studentDisplayName(student), classNameOf(student), student.student_number],
      }))
    }
    const found = await people.listNewest(userType ? [userType] : [])
    return found.map(user => ({
      id: user.id,
      created_at: user.created_at,
      description: [
        staffDisplayName(user),
        userRoleLabel(user.role, texts),
        user.auth?.phone && isolatedText(normalizePhoneNumber(user.auth.phone)),
      ],
    }))
  }
  return useForm(['person-add', undefined], opened, {
    isNew: true,
    list,
    describe: ({description = []}) => description,
    keptAs: fullNameOf,
  })
}
