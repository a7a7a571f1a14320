import {by, page} from '../../service/lists'
import type {Rules} from '../../service/Rules'
import {filled, filledIfGiven} from '../../service/refusals'
import {studentFor} from '../people/scope'

export const rules: Rules = {
  queries: {
    emergencyContactList(call, {input}) {
      call.requirePermission('STUDENT_VIEW')
      studentFor(call, input.filter.student_profile_id)
      return page(call.school.EmergencyContact.where(input.filter), input, by('priority'))
    },
  },

  mutations: {
    emergencyContactCreate(call, {input}) {
      call.requirePermission('STUDENT_UPDATE')
      const {id} = studentFor(call, input.student_profile_id)
      const {EmergencyContact} = call.school
      return EmergencyContact.add({
        ...input,
        name: filled('name', input.name),
        phone: filled('phone', input.phone),
        priority: input.priority ?? EmergencyContact.count({student_profile_id: id}) + 1,
      })
    },

    emergencyContactUpdate(call, {input}) {
      call.requirePermission('STUDENT_UPDATE')
      const {EmergencyContact} = call.school
      const contact = EmergencyContact.get(input.id)
      studentFor(call, contact.student_profile_id)
      return EmergencyContact.change(contact, {
        ...input,
        name: filledIfGiven('name', input.name),
        phone: filledIfGiven('phone', input.phone),
      })
    },

    emergencyContactDelete(call, {id}) {
      call.requirePermission('STUDENT_UPDATE')
      const {EmergencyContact} = call.school
      const contact = EmergencyContact.get(id)
      studentFor(call, contact.student_profile_id)
      return EmergencyContact.remove(contact)
    },
  },

  /** Every third student has a grandmother or an uncle whom the school may call. */
  sample({full}, random) {
    for (const [index, {id, user}] of full.StudentProfile.all.entries()) {
      if (index % 3 > 0) continue
      const [name, relationship] = random.pick([
        ['أم وليد', 'الجدة'],
        [`خالد ${user.last_name}`, 'العم'],
        ['سهام الخطيب', 'الخالة'],
      ] as const)
      const phone = `09${44_000_000 + random.below(900_000)}`
      full.EmergencyContact.add({student_profile_id: id, name, relationship, phone, priority: 1})
    }
  },
}
