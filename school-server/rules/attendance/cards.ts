import {page} from '../../service/lists'
import type {Rules} from '../../service/Rules'
import {conflict, invalid} from '../../service/refusals'
import {requireOffice, studentOfUser, studentScopeOf} from '../people/scope'
import {resolveCard} from './resolveCard'

export const rules: Rules = {
  queries: {
    studentCredentialList(call, {input}) {
      requireOffice(call)
      const {student_user_id, is_active} = input
      const {school} = call
      const isInScope = studentScopeOf(call)
      const cards = school.StudentCredential.where({student_user_id, is_active}).filter(card =>
        school.StudentProfile.where({user_id: card.student_user_id}).some(isInScope),
      )
      return page(cards.reverse(), input)
    },

    studentCredentialResolve(call, {input}) {
      requireOffice(call)
      const {outcome, credential, student} = resolveCard(call.school, input.value)
      return {outcome, credential: credential ?? null, student_user_id: student?.user_id ?? null}
    },
  },

  mutations: {
    /** A cancelled card can be given out again. */
    studentCredentialIssue(call, {input}) {
      requireOffice(call)
      const {school} = call
      studentOfUser(call, input.student_user_id)
      const {outcome} = resolveCard(school, input.value)
      if (outcome === 'INVALID_VALUE' || outcome === 'RANDOM_UID') throw invalid('value', noCard)
      if (school.StudentCredential.count({value: input.value, is_active: true}) > 0) throw conflict(taken)
      return school.StudentCredential.add({...input, is_active: true})
    },

    studentCredentialRevoke(call, {input}) {
      requireOffice(call)
      const {school} = call
      const card = school.StudentCredential.get(input.id)
      studentOfUser(call, card.student_user_id)
      return school.StudentCredential.change(card, {
        is_active: false,
        revoked_at: school.service.clock.instant(),
      })
    },
  },

  /** Two of three students have a card; some have lost one before. */
  sample({full}) {
    for (const [index, {user_id, student_number}] of full.StudentProfile.all.entries()) {
      if (index % 3 === 2) continue
      const add = (value: string, is_active: boolean) =>
        full.StudentCredential.add({
          value,
          is_active,
          kind: 'NFC_UID',
          student_user_id: user_id,
          revoked_at: is_active ? null : full.service.clock.instant(),
        })
      if (index % 30 === 0) add(cardNumber(student_number, 'E1'), false)
      add(cardNumber(student_number), true)
    }
  },
}

/** Seven bytes, as most cards have. */
const cardNumber = (student_number: string | null, batch = 'A0') =>
  `04${student_number?.padStart(6, '0')}5C80${batch}`

const noCard = {ar: 'لا يمكن إصدار هذه البطاقة', en: 'This card cannot be issued'}
const taken = {ar: 'هذه البطاقة لطالب آخر', en: 'This card is already assigned'}
