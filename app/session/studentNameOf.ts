import {fullNameOf} from '#/session/fullNameOf'

interface OfStudent {
  readonly student: Parameters<typeof fullNameOf>[0] | null
  readonly student_user_id: string
}

/** The name of a record's student. Never empty: a student without a name is called by the id. */
export const studentNameOf = ({student, student_user_id}: OfStudent): string =>
  (student && fullNameOf(student)) || student_user_id
