import type {School} from '../../service/School'
import type {Conversation, StudentProfile, User} from '../../service/schema.generated'
import {scopeOf, tiesOf} from '../people/scope'

/** The staff who answer a student's parents: general supervisors, those of the student's grade, and the opener. */
export const ticketMembers = (school: School, student: StudentProfile, opener?: User): User[] => [
  ...new Set([
    ...(opener ? [opener] : []),
    ...school.User.where({role: 'GENERAL_SUPERVISOR', status: 'ACTIVE'}),
    ...inChargeOf(school, student),
  ]),
]

/** Leaves out supervisors without grades of their own: every parent's tickets would go to them. */
const inChargeOf = (school: School, student: StudentProfile): readonly User[] =>
  school.User.where({role: 'SUPERVISOR', status: 'ACTIVE'}).filter(
    user => tiesOf({school, user}).length > 0 && scopeOf({school, user})(student),
  )

/**
 * Makes a change in who supervises which students, and hands their tickets on to the new supervisors. Staff who began a
 * ticket, or were added to it, stay on it.
 */
export function handOnTickets<Result>(school: School, change: () => Result): Result {
  const inCharge = ({student}: Conversation) =>
    student?.student_profile ? inChargeOf(school, student.student_profile) : []
  const tickets = school.Conversation.where({kind: 'TICKET'}).map(
    ticket => [ticket, inCharge(ticket)] as const,
  )
  const result = change()
  for (const [ticket, before] of tickets) {
    const {participants, members} = ticket
    const now = inCharge(ticket)
    const [first] = school.Message.where({conversation_id: ticket.id})
    const added = members.filter(({is_removable}) => is_removable).map(({user}) => user)
    const leaving = before.filter(
      user => !now.includes(user) && !added.includes(user) && first?.sender_user_id !== user.id,
    )
    const joining = now.filter(user => !before.includes(user) && !participants.includes(user))
    if (leaving.length + joining.length === 0) continue
    school.Conversation.change(ticket, {
      participants: [...participants.filter(user => !leaving.includes(user)), ...joining],
      members: [
        ...members.filter(({user}) => !user || !leaving.includes(user)),
        ...joining.map(user => ({user, is_removable: false})),
      ],
    })
  }
  return result
}
