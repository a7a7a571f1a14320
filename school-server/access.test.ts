import {
  type GraphQLInputType,
  getNullableType,
  isEnumType,
  isInputObjectType,
  isListType,
  isNonNullType,
} from 'graphql'
import {afterAll, describe, expect, test} from 'vitest'
import {seesPost} from './rules/announcements/seesPost'
import {seenStudentsOf, studentScopeOf} from './rules/people/scope'
import {scopeRole} from './rules/people/systemRoles'
import {sampleCalls} from './sampleCalls'
import type {Call} from './service/Call'
import type {Records} from './service/Records'
import {Refusal} from './service/refusals'
import {schema} from './service/schema'
import type {
  Announcement,
  PermissionAction,
  Role,
  Subject,
  TeacherAssignment,
} from './service/schema.generated'

const {service, school, rules, callOf, callWith} = await sampleCalls()
afterAll(() => service.close())
const {user: somebody} = callOf('0911000002')

/** An input with the ids of existing records, since some rules look a record up before they ask for a permission. */
function sampleOf(type: GraphQLInputType, name: string, answer: string): unknown {
  const inner = getNullableType(type)
  if (isListType(inner)) return []
  if (isEnumType(inner)) return inner.getValues()[0]!.name
  if (isInputObjectType(inner)) {
    const fields = Object.values(inner.getFields()).filter(field => isNonNullType(field.type))
    return Object.fromEntries(fields.map(field => [field.name, sampleOf(field.type, field.name, answer)]))
  }
  if (inner.name !== 'ID') return {Int: 1, Float: 1, Boolean: true}[inner.name as 'Int'] ?? 'x'
  if (name === 'student_user_id') return school.StudentProfile.all[0]!.user_id
  if (answer === 'User' || /(^|_)user_?id$/i.test(name)) return somebody.id
  return firstOf(name === 'id' ? answer : typeCalled(name)) ?? 'unknown'
}
const typeCalled = (id: string) =>
  id.replace(/_id$/, '').replace(/(^|_)(\w)/g, (_, __, letter) => letter.toUpperCase())
const firstOf = (type: string) =>
  (school as unknown as Record<string, Records<object> | undefined>)[type]?.all?.[0]?.id

const roots = [
  [rules.queries, schema.getQueryType()!],
  [rules.mutations, schema.getMutationType()!],
] as const

const operations = roots.flatMap(([all, root]) =>
  // The operations of the sign-in are open to everybody.
  Object.entries(all)
    .filter(([name]) => !name.startsWith('auth'))
    .map(([name, rule]) => {
      const {args, type} = root.getFields()[name]!
      const answer = String(type).replace(/\W/g, '')
      const given = args
        .filter(arg => isNonNullType(arg.type) || arg.name === 'input')
        .map(arg => [arg.name, sampleOf(arg.type, arg.name, answer)])
      return {name, run: (call: Call) => rule(call, Object.fromEntries(given))}
    }),
)

/** The permissions that each operation asks for, any of which will do. No operation is carried out. */
const demands = new Map<string, readonly PermissionAction[]>()
for (const {name, run} of operations) {
  const asking = callOf('0911000001')
  asking.requirePermission = (...oneOf) => {
    demands.set(name, oneOf)
    throw new Error('That was all')
  }
  try {
    run(asking)
  } catch {
    // The operation was stopped above, refused, or found no record.
  }
}

test('every operation asks for a permission, but for what concerns all of the staff or the caller alone', () => {
  const ofEverybody = [
    // The school's frame, which all staff may see.
    ...['academicYearList', 'termList', 'gradeList', 'sectionList', 'holidayList'],
    ...['schoolSettings', 'bannerList'],
    ...['schoolPeriodScheduleSuggestion', 'assessmentCategoryList', 'studentCustomFieldList'],
    ...['descriptiveScaleTemplateList', 'descriptiveScaleLevelList', 'parentHomeModuleList'],
    ...['subjectGet', 'subjectList'],
    // Announcements and notices to the caller or by the caller.
    ...[
      'announcementAudiencePreview',
      'announcementOnThisDay',
      'announcementTemplateList',
      'announcementGet',
    ],
    ...['announcementSentList', 'announcementSchoolList', 'announcementPendingList', 'announcementCalendar'],
    ...['announcementSeen', 'announcementCommentFollowToggle', 'announcementReplyList'],
    ...['announcementTemplateDelete', 'postTypeSettingList', 'schoolPostTypeList'],
    ...['schoolNotificationList', 'notificationBadgeCounts', 'pushTokenRegister', 'pushTokenDelete'],
    ...['schoolNotificationUnreadCount', 'schoolNotificationMarkRead', 'schoolNotificationMarkAllRead'],
    ...['notificationPreferenceList', 'notificationPreferenceUpdate'],
    ...['notificationQuietHours', 'notificationQuietHoursUpdate'],
    // What asks who writes or wrote an announcement, and for whom.
    ...['announcementCreate', 'announcementTemplateCreate'],
    ...['announcementSeenReport', 'announcementResponseReport'],
    ...['announcementUpdate', 'announcementHide', 'announcementUnhide', 'announcementDelete'],
    ...['announcementApprove', 'announcementReject', 'announcementAuditList', 'announcementRevisionList'],
    ...['announcementReplyCreate', 'announcementReplyReport', 'announcementReplyReportDismiss'],
    ...['announcementReplyApprove', 'announcementReplyHide', 'announcementReplyUnhide'],
    ...['commentBlockList', 'commentBlockSet'],
    // The caller's conversations.
    ...['conversationList', 'conversationGet', 'conversationUnreadCount', 'conversationMarkRead'],
    ...['conversationMuteToggle', 'conversationBlockToggle', 'messageList', 'messageSend', 'messageDelete'],
    ...['ticketList', 'ticketGet', 'ticketStatusSet', 'ticketMemberAdd', 'ticketMemberRemove'],
    'messageableRecipientList',
    // The caller's account.
    ...['userMine', 'userDeactivate', 'contentRulesAccept', 'appVersionCheck'],
  ]
  const open = operations.filter(({name}) => !demands.has(name)).map(({name}) => name)
  expect(
    open.filter(name => !ofEverybody.includes(name)),
    'Operations whose rule begins without call.requirePermission',
  ).toEqual([])
})

const supervisor = school.User.all.find(({role, status, auth}) => {
  return role === 'SUPERVISOR' && status === 'ACTIVE' && auth && !auth.email
})!

describe('what a role does not allow is refused', () => {
  test.each([
    ['a supervisor', supervisor.auth!.phone!, ['roleCreate', 'studentDelete', 'schoolSettingsUpdate']],
    ['a teacher', '0911000003', ['studentEnroll', 'schoolUserCreate', 'tuitionPlanSearch', 'gradeCreate']],
    ['a driver', '0911000004', ['studentUpdate', 'attendanceBatchRecord', 'studentGradeList']],
    ['who records attendance', '0911000011', ['studentUpdate', 'schoolUserUpdate', 'studentGradeList']],
  ])('%s', (_, phone, certainly) => {
    const {permissions} = callOf(phone)
    const closed = operations.filter(({name}) => {
      const oneOf = demands.get(name)
      return oneOf && !oneOf.some(permission => permissions.has(permission))
    })
    expect(closed.map(({name}) => name)).toEqual(expect.arrayContaining(certainly))
    const answered = closed.filter(({run}) => {
      try {
        run(callOf(phone))
        return true
      } catch (error) {
        return !(error instanceof Refusal && error.code === 'FORBIDDEN')
      }
    })
    expect(answered.map(({name}) => name)).toEqual([])
  })
})

test('no list names students of other grades to a supervisor of one', () => {
  const {id: role_id} = school.SchoolRole.all.find(({name}) => name === scopeRole)!
  school.UserRole.add({user_id: supervisor.id, role_id, grade_id: school.Grade.all[1]!.id, inherit: true})
  const call = callOf(supervisor.auth!.phone!)
  const own = seenStudentsOf(call)
  expect(own.size).toBeGreaterThan(0)
  const lists = operations.flatMap(({name, run}) => {
    if (!/(List|Search)$/.test(name)) return []
    try {
      const {items = []} = run(call) as {items?: readonly {student_user_id?: string}[]}
      return [{name, others: items.filter(({student_user_id: id}) => id && !own.has(id)).length}]
    } catch {
      // The list is closed to supervisors, or asks for a record that does not exist.
      return []
    }
  })
  expect(lists.filter(({others}) => others > 0)).toEqual([])
})

test.each([
  ['a teacher', '0911000003'],
  ['a driver', '0911000004'],
])('%s finds only the parents of the own students', (_, phone) => {
  const call = callOf(phone)
  const own = seenStudentsOf(call)
  const parents = school.ParentStudent.all.filter(({student_user_id}) => own.has(student_user_id))
  const input = {filter: {role: 'PARENT'}, limit: 500}
  const found = rules.queries.schoolUserList!(call, {input}) as {items: readonly {id: string}[]}
  expect(parents.length).toBeGreaterThan(0)
  expect(new Set(found.items.map(({id}) => id))).toEqual(new Set(parents.map(link => link.parent_user_id)))
})

test('an announcement is read by those who look after whom it is for', () => {
  const teacher = callOf('0911000003')
  const [{section, subject_id}] = school.TeacherAssignment.where({teacher_user_id: teacher.user.id}) as [
    TeacherAssignment,
  ]
  const others = school.StudentProfile.where({grade_id: section.grade_id}).filter(
    student => !studentScopeOf(teacher)(student),
  )
  const sent = {title: 'x', is_sent: true, comments_mode: 'OPEN', visible_to_parents: true} as const
  const ofAnotherClass = school.Announcement.add({
    ...sent,
    type: 'BEHAVIOR',
    target_scope: 'STUDENT',
    target_student_user_ids: [others[0]!.user_id],
    target_subject_id: subject_id,
  })
  expect(seesPost(teacher)(ofAnotherClass)).toBe(false)
  const ride = school.BusTripTemplate.all[0]!.id
  const news = {...sent, type: 'TRIP', target_scope: 'TRIP', target_trip_template_id: ride} as const
  expect(seesPost(callOf('0911000002'))(school.Announcement.add(news))).toBe(true)
})

test('a supervisor of one grade reads nothing that is written about a child of another', () => {
  const call = callOf(supervisor.auth!.phone!)
  const own = seenStudentsOf(call)
  const aYearAgo = `${Number(school.today.slice(0, 4)) - 1}${school.today.slice(4)}T09:00:00.000Z`
  const [, month, day] = school.today.split('-').map(Number)
  const idsAbout = (isOwn: boolean) => {
    const {user_id} = school.StudentProfile.all.find(student => own.has(student.user_id) === isOwn)!
    const post = {
      title: 'x',
      type: 'BEHAVIOR',
      target_scope: 'STUDENT',
      target_student_user_ids: [user_id],
    } as const
    return [
      school.Announcement.add({...post, is_sent: true, sent_at: aYearAgo}).id,
      school.Announcement.add({...post, is_sent: false, approval_status: 'PENDING'}).id,
    ]
  }
  const readable = (ids: readonly string[]) => {
    const {items} = rules.queries.announcementPendingList!(call, {input: {limit: 500}}) as {
      items: readonly Listed[]
    }
    const ofDay = rules.queries.announcementOnThisDay!(call, {input: {month, day}}) as readonly Listed[]
    const listed = [...ofDay.map(({id}) => id), ...items.map(({announcement}) => announcement!.id)]
    return ids.map(id => [listed.includes(id), opensPost(call, id)])
  }
  const closed = [false, false]
  const open = [true, true]
  expect(readable(idsAbout(false))).toEqual([closed, closed])
  expect(readable(idsAbout(true))).toEqual([open, open])
})

test('announcements are changed by those who wrote them or look after whom they are for', () => {
  const head = callOf('0911000001')
  const teacher = callOf('0911000003')
  const ofOneGrade = callOf(supervisor.auth!.phone!)
  const {user_id, grade_id} = school.StudentProfile.all.find(student => !studentScopeOf(ofOneGrade)(student))!
  const add = (post: Partial<Announcement>) =>
    school.Announcement.add({title: 'x', type: 'POINTS_CHALLENGE', sender_user_id: head.user.id, ...post}).id
  const ofHead = add({target_scope: 'ALL', is_sent: true})
  const ofGrade = {target_scope: 'GRADE', target_grade_ids: [grade_id!]} as const
  const elsewhere = add({...ofGrade, is_sent: true})
  const waiting = add({...ofGrade, approval_status: 'PENDING'})
  const isDone = (call: Call, name: string, input: object) => {
    try {
      return rules.mutations[name]!(call, input) !== undefined
    } catch (error) {
      return !(error instanceof Refusal && ['FORBIDDEN', 'NOT_FOUND'].includes(error.code))
    }
  }
  const end = {challenge_is_active: false}
  const point = {input: {announcement_id: elsewhere, student_user_id: user_id}}
  const ofOthers: readonly [string, object][] = [
    ['announcementHide', {id: ofHead}],
    ['announcementUnhide', {id: ofHead}],
    ['announcementDelete', {id: ofHead}],
    ['announcementUpdate', {id: ofHead, title: 'y'}],
    ['announcementHide', {id: elsewhere}],
    ['announcementUpdate', {id: elsewhere, ...end}],
    ['announcementApprove', {id: waiting}],
    ['challengePointAdd', point],
  ]
  const doneBy = (call: Call) => ofOthers.filter(([name, input]) => isDone(call, name, input))
  expect(doneBy(teacher)).toEqual([])
  expect(doneBy(ofOneGrade)).toEqual([])
  // A challenge for the whole school is ended by every supervisor, and by no teacher.
  expect(isDone(teacher, 'announcementUpdate', {id: ofHead, ...end})).toBe(false)
  expect(isDone(ofOneGrade, 'announcementUpdate', {id: ofHead, ...end})).toBe(true)
  expect(isDone(head, 'challengePointAdd', point)).toBe(true)
})

test.each<[Role, readonly PermissionAction[], string | null]>([
  ['TEACHER', [], 'PENDING'],
  ['TEACHER', ['NOTIFICATION_SEND'], null],
  ['SUPERVISOR', ['NOTIFICATION_SEND'], 'FORBIDDEN'],
  ['SUPERVISOR', ['STUDENT_VIEW'], 'PENDING'],
  ['GENERAL_SUPERVISOR', [], null],
  ['DRIVER', ['STUDENT_VIEW', 'NOTIFICATION_SEND'], 'FORBIDDEN'],
])('what a %s with %j writes to a class: %s', (role, permissions, outcome) => {
  const call = callWith(permissions, role)
  const [{id: _, ...lesson}] = school.TeacherAssignment.all as [TeacherAssignment]
  school.TeacherAssignment.add({...lesson, teacher_user_id: call.user.id})
  const target = {target_scope: 'SECTION', target_section_id: lesson.section_id} as const
  const write = () => {
    const input = {title: 'x', type: 'GENERAL', ...target}
    return rules.mutations.announcementCreate!(call, {input}) as Announcement
  }
  if (outcome === 'FORBIDDEN') return expect(write).toThrow('You may not do this')
  const {id, approval_status} = write()
  expect(approval_status).toBe(outcome)
  if (!outcome) return
  // No role has to allow it: otherwise a school could have nobody who decides.
  const approve = (by: Role) => rules.mutations.announcementApprove!(callWith([], by), {id})
  expect(() => approve('SUPERVISOR')).toThrow('You may not do this')
  expect(approve('GENERAL_SUPERVISOR')).toMatchObject({is_sent: true})
})

test('who has read an announcement to the whole school is told to a supervisor of one grade for that grade alone', () => {
  const call = callOf(supervisor.auth!.phone!)
  const own = seenStudentsOf(call)
  const {id} = school.Announcement.add({title: 'x', type: 'POLL', target_scope: 'ALL', is_sent: true})
  const readers = rules.queries.announcementSeenReport!(call, {id}) as {
    items: readonly {student_user_id: string}[]
  }
  expect(new Set(readers.items.map(item => item.student_user_id))).toEqual(own)
  const parents = school.ParentStudent.all.filter(({student_user_id}) => own.has(student_user_id))
  const answers = rules.queries.announcementResponseReport!(call, {id})
  const total_recipients = new Set(parents.map(({parent_user_id}) => parent_user_id)).size
  expect(answers).toMatchObject({total_recipients, responded_count: 0})
})

test('what others write about single children is for whoever may know of it', () => {
  const {user_id} = school.StudentProfile.all[0]!
  const aboutOne = {title: 'x', target_scope: 'STUDENT', target_student_user_ids: [user_id]} as const
  const waiting = {is_sent: false, approval_status: 'PENDING'} as const
  const ids = [
    school.Announcement.add({...aboutOne, type: 'BEHAVIOR', is_sent: true}).id,
    school.Announcement.add({...aboutOne, type: 'NOTES_SKILLS', is_sent: true}).id,
    school.Announcement.add({...aboutOne, type: 'BEHAVIOR', ...waiting}).id,
  ]
  const readBy = (...permissions: PermissionAction[]) => {
    const call = callWith(permissions)
    const idsIn = (name: string) => {
      const {items} = rules.queries[name]!(call, {input: {limit: 500}}) as {items: readonly Listed[]}
      return items.map(({id, announcement}) => id ?? announcement?.id)
    }
    const listed = [...idsIn('announcementSchoolList'), ...idsIn('announcementPendingList')]
    return ids.map(id => [listed.includes(id), opensPost(call, id)])
  }
  const closed = [false, false]
  const open = [true, true]
  expect(readBy('ATTENDANCE_RECORD')).toEqual([closed, closed, closed])
  expect(readBy('STUDENT_VIEW')).toEqual([open, open, open])
})

test.each([
  ['a supervisor', callWith(['STUDENT_VIEW']), [true, true]],
  ['a teacher', callOf('0911000003'), [false, true]],
  ['a driver', callOf('0911000004'), [false, false]],
])('%s sees of their own students what their work takes', (_, call, seen) => {
  const [student_user_id] = seenStudentsOf(call)
  const isOpen = (name: string) => isAllowed(() => rules.queries[name]!(call, {input: {student_user_id}}))
  expect(['studentCredentialList', 'homePositiveList'].map(isOpen)).toEqual(seen)
})

test.each<[PermissionAction, readonly boolean[]]>([
  ['STUDENT_VIEW', [false, false, false]],
  ['STUDENT_CREATE', [true, true, false]],
  ['STUDENT_UPDATE', [false, true, true]],
])('whether %s alone enrolls students, moves them to another section and takes them out', (key, allowed) => {
  const call = callWith([key])
  const {id, student_user_id, academic_year_id, section_id} = school.StudentEnroll.all.find(
    ({mode, academic_year}) => mode === 'GRADE' && academic_year.is_current,
  )!
  const [{id: subject_id}] = school.Subject.all as [Subject]
  const {studentEnrollmentCreate, studentEnrollmentUpdate, studentEnrollmentRemove} = rules.mutations
  const acts = [
    () => studentEnrollmentCreate!(call, {input: {student_user_id, academic_year_id, subject_id}}),
    () => studentEnrollmentUpdate!(call, {input: {id, section_id}}),
    () => studentEnrollmentRemove!(call, {id}),
  ]
  expect(acts.map(isAllowed)).toEqual(allowed)
})

test('whoever may not see fees takes a student in for the usual fee', () => {
  const call = callWith(['STUDENT_CREATE'])
  const {grade_id, total_amount} = school.TuitionTemplate.all.find(fee => fee.is_default && fee.grade_id)!
  const enroll = (terms: object) =>
    rules.mutations.studentEnroll!(call, {input: {first_name: 'نور', last_name: 'العلي', grade_id, ...terms}})
  expect(() => enroll({tuition_selections: []})).toThrow('You may not do this')
  expect(() => enroll({discount_amount: 1})).toThrow('You may not do this')
  expect(enroll({})).toMatchObject({tuition_plan: {total_amount, discount_amount: 0, amount_paid: 0}})
})

function isAllowed(act: () => unknown): boolean {
  try {
    act()
    return true
  } catch (error) {
    if (error instanceof Refusal && error.code === 'FORBIDDEN') return false
    throw error
  }
}

function opensPost(call: Call, id: string): boolean {
  try {
    return rules.queries.announcementGet!(call, {id}) !== undefined
  } catch {
    return false
  }
}

interface Listed {
  readonly id?: string
  readonly announcement?: {readonly id: string}
}
