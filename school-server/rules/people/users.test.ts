import {afterAll, describe, expect, test} from 'vitest'
import {sampleCalls} from '../../sampleCalls'
import type {Call} from '../../service/Call'
import type {Grade, User} from '../../service/schema.generated'
import {roleNames, scopeRole} from './systemRoles'

const {service, school, rules, callOf, callWith} = await sampleCalls()
afterAll(() => service.close())

const change = (call: Call, name: string, args: object) => rules.mutations[name]!(call, args) as {id: string}
const add = (call: Call, person: object) =>
  school.User.get(change(call, 'schoolUserCreate', {input: {first_name: 'رنا', ...person}}).id)
const setPassword = (call: Call, {id: user_id}: User, new_password = 'long enough') =>
  change(call, 'schoolUserPasswordChange', {input: {user_id, new_password}})
const setPhone = (call: Call, {id: user_id}: User, phone: string) =>
  change(call, 'schoolUserUpdate', {input: {user_id, phone}})

const owner = callOf('0911000001')
const supervisor = callWith(['STUDENT_VIEW', 'STUDENT_UPDATE', 'USER_INVITE'])
const office = callWith(['STUDENT_UPDATE', 'ROLE_MANAGE'])
const parentOf = ({grade_id}: {grade_id: string}) => {
  const children = new Set(school.StudentProfile.where({grade_id}).map(({user_id}) => user_id))
  const links = school.ParentStudent.all.filter(
    ({parent}) => parent.auth && parent.auth.phone !== '0911000006',
  )
  const isOnlyHere = ({id: parent_user_id}: User) =>
    school.ParentStudent.where({parent_user_id}).every(link => children.has(link.student_user_id))
  return links.find(({parent}) => isOnlyHere(parent))!.parent
}

describe('nobody gets into an account that can do more', () => {
  const [grade, otherGrade] = school.Grade.all as readonly [Grade, Grade, ...Grade[]]
  const ofGrade = callWith(['STUDENT_VIEW', 'STUDENT_UPDATE'])
  const {id: role_id} = school.SchoolRole.all.find(({name}) => name === scopeRole)!
  school.UserRole.add({user_id: ofGrade.user.id, role_id, grade_id: grade.id, inherit: true})

  /** Adds a parent. Staff with this phone number keep their account. */
  const asParent = (phone: string) => add(supervisor, {role: 'PARENT', phone, password: 'not their own'})
  const {user: withAllRights} = callWith([])
  const allRights = school.SchoolRole.all.find(({name}) => name === roleNames.GENERAL_SUPERVISOR)!
  change(owner, 'userRoleAssign', {input: {user_id: withAllRights.id, role_id: allRights.id}})
  const staffCalled = (phone: string) => callOf(phone).user

  test.each([
    ['a supervisor, of the owner, who has a child here', supervisor, () => asParent('0911000001')],
    ['a supervisor, of a teacher, who has a child here', supervisor, () => asParent('0911000003')],
    ['who gives the staff their rights, of a general supervisor', office, () => staffCalled('0911000002')],
    ['who gives the staff their rights, of a supervisor with all of them', office, () => withAllRights],
    ['the owner, of a teacher who owns another school', owner, () => staffCalled('0911000005')],
    [
      'who is in charge of a grade, of a parent elsewhere',
      ofGrade,
      () => parentOf({grade_id: otherGrade.id}),
    ],
  ] as const)('%s', (_, call, find) => {
    const user = find()
    const before = {...user.auth}
    expect(() => setPassword(call, user)).toThrow(expect.objectContaining({code: 'FORBIDDEN'}))
    expect(() => setPhone(call, user, '0955999999')).toThrow(expect.objectContaining({code: 'FORBIDDEN'}))
    expect(user.auth).toEqual(before)
  })

  test.each([
    ['a parent, by a supervisor', supervisor, () => parentOf({grade_id: otherGrade.id})],
    ['a teacher, by who gives the staff their rights', office, () => staffCalled('0911000003')],
    ['a parent of the grade, by who is in charge of it', ofGrade, () => parentOf({grade_id: grade.id})],
    ['a parent without a child yet, by the same', ofGrade, () => asParent('0955444444')],
    ['everybody, by themselves', callOf('0911000005'), () => staffCalled('0911000005')],
  ] as const)('and others are helped: %s', (_, call, find) => {
    expect(setPassword(call, find())).toBe(true)
  })
})

test('a new password ends the sessions of whoever has the old phone, and a new number none', () => {
  const driver = callOf('0911000004')
  const sessions = () => service.accounts.sessionsOf(driver.account).length
  const user_id = driver.user.id
  school.PushToken.add({user_id, token: 'of the old phone'})
  setPhone(owner, driver.user, '0955888888')
  setPassword(driver, driver.user)
  expect(sessions()).toBe(1)
  setPassword(owner, driver.user)
  expect(sessions()).toBe(0)
  expect(school.PushToken.count({user_id})).toBe(0)
})

test('a parent who comes to work here keeps the account and its password', () => {
  const parent = parentOf({grade_id: school.Grade.all[2]!.id})
  const phone = parent.auth!.phone!
  setPassword(owner, parent, 'of the parent')
  const {password} = callOfAccount(phone)
  const teacher = add(owner, {role: 'TEACHER', phone, email: 'new@school.example', password: 'of the form'})
  expect(teacher.auth).toBe(parent.auth)
  expect(callOfAccount(phone)).toMatchObject({password, email: null})
  expect(callOf(phone).user).toBe(teacher)
  expect(() => add(owner, {role: 'TEACHER', phone})).toThrow(
    expect.objectContaining({code: 'VALIDATION_ERROR'}),
  )
})
const callOfAccount = (phone: string) => service.accounts.withPhone(phone)!

test('a mother without an account gets the one with which she works here', () => {
  const mother = school.User.all.find(({role, auth}) => role === 'PARENT' && !auth)!
  const {account, user} = callOf('0911000011')
  setPhone(supervisor, mother, '0911000011')
  expect(mother.auth).toBe(account)
  expect(callOf('0911000011').user).toBe(user)
  expect(() => setPhone(supervisor, mother, '0955666666')).toThrow(
    expect.objectContaining({code: 'FORBIDDEN'}),
  )
})

test('whoever has a role of the school’s own lets in no supervisor who may do more', () => {
  const secretary = callWith(['USER_INVITE', 'ATTENDANCE_RECORD'])
  const colleague = {role: 'SUPERVISOR', phone: '0955777777', password: 'long enough'}
  add(secretary, colleague)
  expect(callOf(colleague.phone).permissions).toEqual(secretary.permissions)
  add(owner, {...colleague, phone: '0955777778'})
  expect(callOf('0955777778').permissions).toContain('TUITION_VIEW')
})

test('tickets go with the charge of a grade, but for whoever began them or was added', () => {
  const [grade] = school.Grade.all
  const [student] = school.StudentProfile.where({grade_id: grade!.id}).filter(
    ({user_id: student_user_id}) => school.ParentStudent.count({student_user_id}) > 0,
  )
  const {id: role_id} = school.SchoolRole.all.find(({name}) => name === scopeRole)!
  const [former, successor, ofSection] = [0, 1, 2].map(() => callWith(['STUDENT_VIEW'])) as [Call, Call, Call]
  const give = ({user}: Call, place: object = {grade_id: grade!.id}) =>
    change(owner, 'userRoleAssign', {input: {user_id: user.id, role_id, ...place}})
  const begin = (call: Call) =>
    change(call, 'ticketCreate', {input: {student_user_id: student!.user_id, body: 'مرحباً'}}).id
  const charge = give(former)
  const [ofOffice, ofFormer, withFormer] = [begin(owner), begin(former), begin(owner)]
  const member = {conversation_id: withFormer, user_id: former.user.id}
  change(owner, 'ticketMemberRemove', {input: member})
  change(owner, 'ticketMemberAdd', {input: member})

  change(owner, 'userRoleRemove', charge)
  give(successor)
  const readBy = (call: Call) =>
    [ofOffice, ofFormer, withFormer].filter(id => {
      const {items} = rules.queries.ticketList!(call, {input: {limit: 500}}) as {items: {id: string}[]}
      return items.some(ticket => ticket.id === id)
    })
  expect(readBy(former)).toEqual([ofFormer, withFormer])
  expect(readBy(successor)).toEqual([ofOffice, ofFormer, withFormer])

  const {section_id} = student!
  const [section] = school.Section.where({
    grade_id: grade!.id,
    academic_year_id: school.currentYear!.id,
  }).filter(({id}) => id !== section_id)
  give(ofSection, {section_id: section!.id})
  expect(readBy(ofSection)).toEqual([])
  change(owner, 'sectionDelete', {id: section_id, move_to_section_id: section!.id})
  expect(readBy(ofSection)).toEqual([ofOffice, ofFormer, withFormer])
})
