import {afterAll, describe, expect, test} from 'vitest'
import {limitedRole} from '../../sample/limitedRole'
import {sampleCalls} from '../../sampleCalls'
import type {Call} from '../../service/Call'
import type {PermissionAction, User} from '../../service/schema.generated'
import {seenStudentsOf} from './scope'
import {roleNames, scopeRole} from './systemRoles'

const {service, school, rules, callOf, callWith} = await sampleCalls()
afterAll(() => service.close())

const owner = callOf('0911000001')
const change = (call: Call, name: string, args: object) => rules.mutations[name]!(call, args) as {id: string}
const roleCalled = (wanted: string | undefined) => school.SchoolRole.all.find(({name}) => name === wanted)!
const give = (call: Call, {id: user_id}: User, role: string | undefined, place = {}) =>
  change(call, 'userRoleAssign', {input: {user_id, role_id: roleCalled(role).id, ...place}})
const rolesOf = ({id: user_id}: User) => school.UserRole.where({user_id}).map(({role}) => role?.name)

describe('nobody gives themselves more than they hold', () => {
  const giver = callWith(['USER_ROLE_ASSIGN', 'ROLE_MANAGE', 'ATTENDANCE_RECORD'])
  const {user: colleague} = callWith([])
  const password = {user_id: callOf('0911000002').user.id, new_password: 'long enough'}
  const {id: held, role_id: own} = school.UserRole.where({user_id: giver.user.id})[0]!
  const allow = (id: string, ...permissions: PermissionAction[]) =>
    change(giver, 'roleUpdate', {input: {id, permissions}})

  const [grade, otherGrade] = school.Grade.all
  const limit = give(owner, giver.user, scopeRole, {grade_id: grade!.id})

  test.each([
    ['a role that allows more', () => give(giver, giver.user, limitedRole)],
    ['another grade', () => give(giver, giver.user, scopeRole, {grade_id: otherGrade!.id})],
    ['the whole school', () => change(giver, 'userRoleRemove', limit)],
    ['all rights, to a colleague', () => give(giver, colleague, roleNames.GENERAL_SUPERVISOR)],
    ['another right in their own role', () => allow(own, 'ROLE_MANAGE', 'TUITION_MANAGE')],
    ['the usual role, by giving back their own', () => change(giver, 'userRoleRemove', {id: held})],
    ['the usual role, by deleting their own', () => change(giver, 'roleDelete', {id: own})],
    [
      'the account of a general supervisor',
      () => change(giver, 'schoolUserPasswordChange', {input: password}),
    ],
  ])('%s', (_, attempt) => {
    expect(attempt).toThrow(expect.objectContaining({code: 'FORBIDDEN'}))
  })

  test('and everything else as before', () => {
    allow(own, 'USER_ROLE_ASSIGN', 'ROLE_MANAGE')
    allow(roleCalled(limitedRole).id, 'TUITION_MANAGE')
    give(giver, colleague, limitedRole)
    give(owner, colleague, roleNames.GENERAL_SUPERVISOR)
    expect(rolesOf(colleague)).toEqual(expect.arrayContaining([limitedRole, roleNames.GENERAL_SUPERVISOR]))
  })
})

test.each([
  ['a teacher', '0911000003', ['Teacher', 'Exhibition'], ['Teacher']],
  ['a supervisor', '0911000007', ['Exhibition'], ['Supervisor']],
] as const)(
  '%s with a role of the school’s own has the usual one again without it',
  (_, phone, both, usual) => {
    const user = school.User.all.find(({auth}) => auth?.phone === phone)!
    const add = () =>
      change(owner, 'roleCreate', {input: {name: 'Exhibition', permissions: ['GALLERY_VIEW']}})
    const deleted = add()
    give(owner, user, 'Exhibition')
    expect(rolesOf(user)).toEqual(both)
    change(owner, 'roleDelete', {id: deleted.id})
    expect(rolesOf(user)).toEqual(usual)

    const taken = add()
    const {id} = give(owner, user, 'Exhibition')
    change(owner, 'userRoleRemove', {id})
    expect(rolesOf(user)).toEqual(usual)
    change(owner, 'roleDelete', {id: taken.id})
  },
)

test('the limits of a supervisor hold for whom they add, and go with the students', () => {
  const call = callWith(['USER_INVITE', 'STUDENT_VIEW', 'STUDENT_UPDATE'])
  const academic_year_id = school.presentYear.id
  const section = school.Section.where({academic_year_id})[0]!
  give(owner, call.user, scopeRole, {section_id: section.id})
  const own = [...seenStudentsOf(call)]
  expect(own).toHaveLength(section.student_count)

  const colleague = {role: 'SUPERVISOR', first_name: 'رنا', phone: '0955000099', password: 'long enough'}
  change(call, 'schoolUserCreate', {input: colleague})
  expect([...seenStudentsOf(callOf(colleague.phone))]).toEqual(own)

  const [enrollment] = school.StudentEnroll.where({student_user_id: own[0]!, academic_year_id, mode: 'GRADE'})
  const {id} = enrollment!
  const elsewhere = school.Section.where({academic_year_id}).at(-1)!.id
  const [student] = school.StudentProfile.where({user_id: own[0]!})
  for (const attempt of [
    () => change(call, 'studentEnrollmentRemove', {id}),
    () => change(call, 'studentEnrollmentUpdate', {input: {id, section_id: null}}),
    () => change(call, 'studentUpdate', {input: {id: student!.id, section_id: elsewhere}}),
  ])
    expect(attempt).toThrow('Only the school’s office')
  expect([...seenStudentsOf(call)]).toEqual(own)

  const target = school.Section.where({academic_year_id, grade_id: section.grade_id})[1]!
  change(owner, 'sectionDelete', {id: section.id, move_to_section_id: target.id})
  expect([...seenStudentsOf(call)]).toEqual(expect.arrayContaining(own))
  expect(seenStudentsOf(call).size).toBe(target.student_count)

  const input = {current_academic_year_id: academic_year_id, name: 'العام التالي'}
  change(owner, 'academicYearRollover', {input})
  expect([...seenStudentsOf(call)]).toEqual(expect.arrayContaining(own))
  expect(seenStudentsOf(call).size).toBeLessThan(school.StudentProfile.size / 2)
})
