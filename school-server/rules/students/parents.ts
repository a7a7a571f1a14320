import {page} from '../../service/lists'
import type {Rules} from '../../service/Rules'
import {seenStudentsOf, studentOfUser} from '../people/scope'
import {checkRelationship, keepNameInRecord, linkParent, makePrimary, parentFrom} from './parentLinks'

export const rules: Rules = {
  queries: {
    parentStudentList(call, {input}) {
      call.requirePermission('STUDENT_VIEW')
      const {user_id} = studentOfUser(call, input.filter.student_user_id)
      return page(call.school.ParentStudent.where({student_user_id: user_id}), input)
    },

    parentStudentListByParent(call, {input}) {
      call.requirePermission('STUDENT_VIEW')
      const seen = seenStudentsOf(call)
      const links = call.school.ParentStudent.where(input.filter)
      return page(
        links.filter(({student_user_id}) => seen.has(student_user_id)),
        input,
      )
    },
  },

  mutations: {
    parentStudentAssign(call, {input}) {
      call.requirePermission('USER_INVITE')
      studentOfUser(call, input.student_user_id)
      parentFrom(call, input)
      return linkParent(call.school, input)
    },

    parentStudentLink(call, {input}) {
      call.requirePermission('USER_INVITE')
      const {school} = call
      const {student_user_id, relationship, is_primary} = input
      studentOfUser(call, student_user_id)
      checkRelationship(school, {student_user_id, relationship})
      const {id: parent_user_id} = parentFrom(call, input)()
      return linkParent(school, {student_user_id, parent_user_id, relationship, is_primary})
    },

    parentStudentUpdate(call, {input}) {
      call.requirePermission('USER_INVITE')
      const {ParentStudent} = call.school
      const link = ParentStudent.get(input.id)
      const {student_user_id} = link
      studentOfUser(call, student_user_id)
      checkRelationship(call.school, {student_user_id, relationship: input.relationship}, link)
      ParentStudent.change(link, input)
      if (input.is_primary) makePrimary(call.school, link)
      keepNameInRecord(call.school, link)
      return link
    },

    parentStudentRemove(call, {id}) {
      call.requirePermission('USER_INVITE')
      const link = call.school.ParentStudent.get(id)
      studentOfUser(call, link.student_user_id)
      const {ParentStudent, Conversation} = call.school
      // The parent may no longer read the tickets about the student.
      for (const ticket of Conversation.where({kind: 'TICKET', student_user_id: link.student_user_id})) {
        const participants = ticket.participants.filter(({id}) => id !== link.parent_user_id)
        Conversation.change(ticket, {participants})
      }
      return ParentStudent.remove(link)
    },
  },
}
