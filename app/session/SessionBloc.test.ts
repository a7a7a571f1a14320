import {afterAll, beforeAll, beforeEach, expect, test, vi} from 'vitest'
import {InAppNotificationPresenter} from '#/features/notifications/InAppNotificationPresenter'
import {lifecycle} from '#/platform/lifecycle'
import {preferences} from '#/platform/preferences'
import {secureStorage} from '#/platform/secure-storage'
import {AcademicRepository} from '#/school/academic/AcademicRepository'
import {schoolSettings} from '#/school/school-settings/operations.generated'
import {StudentsRepository} from '#/school/students/StudentsRepository'
import {SessionExpiredException} from '#/session/AppException'
import {roleHomeRoute} from '#/session/AppRole'
import {GraphQLApiEndpoint} from '#/session/GraphQLApiEndpoint'
import {LogoutHooks} from '#/session/LogoutHooks'
import {RealtimeService} from '#/session/RealtimeService'
import {SessionBloc} from '#/session/SessionBloc'
import {SessionCubit} from '#/session/SessionCubit'
import {
  activeMembershipOf,
  currentUserRole,
  initialSessionState,
  type Membership,
} from '#/session/SessionState'
import {SessionStore} from '#/session/SessionStore'
import {Router} from '#/shell/router/Router'
import {forgetServices, service} from '#/shell/service'
import {settings} from '#/shell/settings'
import {LanguageCubit} from '#/shell/texts/LanguageCubit'
import {type SchoolServer, startSchoolServer} from '../../school-server/SchoolServer'
import {TestClient} from '../../school-server/testClient'

const owner = '0911000001'
const general = '0911000002'
const teacher = '0911000003'
const inTwoSchools = '0911000005'

let server: SchoolServer
let session: SessionBloc
let comeBack: () => void

beforeAll(async () => {
  server = await startSchoolServer()
})
afterAll(() => server.close())

beforeEach(async () => {
  localStorage.clear()
  for (const key of preferences.keys()) await preferences.remove(key)
  await server.control('clearFaults')
  settings.apiUrl = server.url
  await startProgram()
})

/** A program that has just been started, with what the device has kept. */
async function startProgram() {
  // The one before has ended: it would forget the new one's token when the server no longer takes its own.
  session?.close()
  service(GraphQLApiEndpoint).onSessionExpired = () => {}
  forgetServices()
  await service(LanguageCubit).restoreLocaleAndPreload()
  const listeners = new Set<(isInForeground: boolean) => void>()
  vi.spyOn(lifecycle, 'listen').mockImplementation(listener => {
    listeners.add(listener)
    return () => listeners.delete(listener)
  })
  comeBack = () => {
    for (const listener of [...listeners]) listener(true)
  }
  session = service(SessionBloc)
}

const signIn = (phone: string) => session.signIn(phone, 'school-demo')
const state = () => service(SessionCubit).state
/** Patient, for machines that have other things to do. */
const until = (isSo: () => unknown) => vi.waitUntil(isSo, 30_000)
const whenKnown = () => until(() => state().permissionsLoaded && state().schoolContextLoaded)
const fault = (on: string, kind: object) => server.control('addFault', {on, times: 1, ...kind})

/** What the same person does on another device. */
async function chooseElsewhere({user_id}: Membership) {
  const elsewhere = await TestClient.signIn(server, inTwoSchools)
  await elsewhere.ask('mutation ($user_id: ID!) {authActiveMembershipSwitch(user_id: $user_id) {id}}', {
    user_id,
  })
}

const schoolOfServer = async () => (await service(GraphQLApiEndpoint).runGraphQLQuery(schoolSettings)).id

test.each([
  ['0911000001', 'generalSupervisor', '/supervisor/home'],
  ['0911000003', 'teacher', '/teacher/home'],
  ['0911000004', 'driver', '/supervisor/home'],
  ['0911000011', 'supervisor', '/supervisor/home'],
])('%s works here as %s', async (phone, role, home) => {
  await signIn(phone)
  expect(session.state.status).toBe('authenticated')
  expect(currentUserRole(state())).toBe(role)
  expect(roleHomeRoute(currentUserRole(state()))).toBe(home)
})

test.each([
  ['0911000006', 'notStaff'],
  ['0911000013', 'notStaff'],
  ['0911000007', 'pendingApproval'],
  ['0911000008', 'suspended'],
  ['0911000012', 'rejected'],
  ['0911000010', 'inactive'],
])('%s is kept out: %s', async (phone, reason) => {
  await signIn(phone)
  expect(session.state.status).toBe('unauthenticated')
  expect(state().signOutReason).toBe(reason)
  expect(await secureStorage.read('auth_token')).toBeUndefined()
})

test.each([
  ['0911000014', 'school-demo', 'هذا الحساب غير مرتبط بأي مدرسة'],
  ['0911000009', 'school-demo', 'تم تعطيل هذا الحساب'],
  [owner, 'wrong', 'لا يوجد حساب بهذه البيانات'],
])('the server refuses %s with "%s"', async (phone, password, message) => {
  await expect(session.signIn(phone, password)).rejects.toThrow(message)
  expect(session.state.status).toBe('unauthenticated')
})

test('a phone number in Arabic digits reaches the server in those that it knows', async () => {
  const ask = vi.spyOn(service(GraphQLApiEndpoint), 'graphQLCall')
  await signIn('٠٩١١٠٠٠٠٠٣')
  expect(ask.mock.calls[0]![1]).toEqual({input: {phone: teacher, password: 'school-demo'}})
})

test('a second press on "Sign in" begins no second session', async () => {
  const before = await signIn(teacher).then(() => service(SessionStore).listSessions())
  await session.logout()
  await Promise.all([signIn(teacher), signIn(teacher)])
  expect(await service(SessionStore).listSessions()).toHaveLength(before.length)
})

test('a restart without a network opens the same session, and what is new follows later', async () => {
  await signIn(teacher)
  await whenKnown()
  const before = state()
  settings.apiUrl = 'http://127.0.0.1:1'
  await startProgram()
  await session.restore()
  expect(session.state.status).toBe('authenticated')
  expect(state()).toMatchObject({user: before.user, permissions: before.permissions, schoolType: 'SCHOOL'})
  expect(state().currentAcademicYearId).toBeUndefined()

  await new Promise(resolve => setTimeout(resolve, 300))
  settings.apiUrl = server.url
  comeBack()
  await until(() => state().teacherAssignments.length > 0)
  expect(state().currentAcademicYearId).toBe(before.currentAcademicYearId)
})

test('a phone that starts the program while it is locked signs nobody out', async () => {
  await signIn(teacher)
  await whenKnown()
  await startProgram()
  vi.spyOn(secureStorage, 'read').mockRejectedValueOnce(new Error('The device is locked'))
  await session.restore()
  expect(session.state.status).toBe('unauthenticated')
  comeBack()
  await until(() => session.state.status === 'authenticated')
})

test('whoever was suspended meanwhile loses the session and every right with it', async () => {
  await signIn(general)
  await whenKnown()
  await server.control('setStatus', {phone: general, status: 'SUSPENDED'})
  await startProgram()
  await session.restore()
  await until(() => session.state.status === 'unauthenticated')
  expect(state()).toEqual({...initialSessionState, signOutReason: 'suspended'})
  await server.control('setStatus', {phone: general, status: 'ACTIVE'})
})

test('two refused requests end the session once; the account’s next session is not touched by them', async () => {
  await signIn(teacher)
  await whenKnown()
  const forgotten = vi.fn()
  service(LogoutHooks).add(forgotten)
  await server.control('expireSessions', {phone: teacher})
  await fault('SchoolSettings', {delayMs: 100})
  const late = schoolOfServer()
  late.catch(() => {})
  await expect(schoolOfServer()).rejects.toBeInstanceOf(SessionExpiredException)
  expect(session.state.status).toBe('unauthenticated')
  expect(state().signOutReason).toBe('expired')
  await signIn(teacher)
  await expect(late).rejects.toBeInstanceOf(SessionExpiredException)
  expect(session.state.status).toBe('authenticated')
  expect(forgotten).toHaveBeenCalledOnce()
})

test('a late answer for one user gives the next one no rights', async () => {
  await fault('UserRoleList', {delayMs: 200})
  await signIn(owner)
  await session.logout()
  await signIn('0911000011')
  await whenKnown()
  const {permissions} = state()
  await new Promise(resolve => setTimeout(resolve, 250))
  expect(state()).toMatchObject({permissions, isSchoolOwner: false})
})

test('another school brings its own settings and rights, and leaves nothing of the first', async () => {
  await signIn(inTwoSchools)
  await whenKnown()
  await until(() => state().memberships.length === 2 && state().teacherAssignments.length > 0)
  const forgotten = vi.fn()
  service(LogoutHooks).add(forgotten)
  const first = state()
  const other = first.memberships.find(membership => membership !== activeMembershipOf(first))!
  await session.switchMembership(other)
  expect(forgotten).toHaveBeenCalledOnce()
  expect(activeMembershipOf(state())).toEqual(other)
  expect(state().permissions).not.toEqual(first.permissions)
  expect(state().schoolManagementEnabled).not.toBe(first.schoolManagementEnabled)
  expect(state().teacherAssignments.length).not.toBe(first.teacherAssignments.length)
  expect(await schoolOfServer()).toBe(other.school!.id)
  await session.switchMembership(activeMembershipOf(first)!)
})

test('whoever agreed to the rules is not asked again before the server knows, nor in another school', async () => {
  await signIn(inTwoSchools)
  await until(() => state().memberships.length === 2)
  const cubit = service(SessionCubit)
  const first = activeMembershipOf(state())!
  cubit.markContentRulesAccepted()
  comeBack()
  await until(() => state().user?.content_rules_accepted_at === null)
  expect(cubit.contentRulesAccepted).toBe(true)
  await session.switchMembership(state().memberships.find(membership => membership !== first)!)
  expect(cubit.contentRulesAccepted).toBe(true)
  await session.switchMembership(first)
  await session.logout()
  expect(cubit.contentRulesAccepted).toBe(false)
})

test('a change of school on another device is followed when the program is looked at again', async () => {
  await signIn(inTwoSchools)
  const listen = vi.spyOn(service(RealtimeService), 'start')
  await until(() => state().memberships.length === 2)
  const first = activeMembershipOf(state())!
  const other = state().memberships.find(membership => membership !== first)!
  await chooseElsewhere(other)
  comeBack()
  await until(() => state().user?.id === other.user_id && state().permissionsLoaded)
  expect(activeMembershipOf(state())).toEqual(other)
  // The server's news come for one user.
  expect(listen).toHaveBeenCalledOnce()
  await chooseElsewhere(first)
})

test('what others have changed is known when the program is looked at again after a while', async () => {
  await signIn(general)
  await whenKnown()
  await until(() => state().academicContextLoaded && activeMembershipOf(state()))
  const client = await TestClient.signIn(server, owner)
  const rename = (name: string) =>
    client.ask('mutation ($name: String) {schoolSettingsUpdate(input: {name: $name}) {id}}', {name})
  const name = activeMembershipOf(state())!.school!.name
  await rename('Rose School')
  vi.useFakeTimers({toFake: ['Date'], now: Date.now() + 11 * 60_000})
  comeBack()
  await until(() => activeMembershipOf(state())?.school?.name === 'Rose School')
  vi.useRealTimers()
  await rename(name)
})

test('a new term is known as soon as the server tells of it, also right after the start', async () => {
  await signIn(general)
  await whenKnown()
  await until(() => state().currentTermId)
  const client = await TestClient.signIn(server, owner)
  const begin = (id: string) => client.ask('mutation ($id: ID!) {adminTermSetCurrent(id: $id) {id}}', {id})
  const before = state().currentTermId!
  const {termList} = await client.ask('{termList(input: {limit: 1}) {items {id}}}')
  service(InAppNotificationPresenter).start()
  await begin(termList.items[0].id)
  await until(() => state().currentTermId === termList.items[0].id)
  await begin(before)
  await until(() => state().currentTermId === before)
})

test('whoever is given another role may use it at once, and see what they may change', async () => {
  await signIn('0911000011')
  await whenKnown()
  expect(state().permissions).not.toContain('TUITION_VIEW')
  const client = await TestClient.signIn(server, owner)
  const role = 'mutation {roleCreate(input: {name: "Accountant", permissions: [TUITION_MANAGE]}) {id}}'
  const role_id = (await client.ask(role)).roleCreate.id
  service(InAppNotificationPresenter).start()
  await client.ask('mutation ($input: UserRoleAssignInput!) {userRoleAssign(input: $input) {id}}', {
    input: {user_id: state().user!.id, role_id},
  })
  await until(() => state().permissions.includes('TUITION_VIEW'))
})

test('a change does not go out once the school was changed on another device', async () => {
  await signIn(inTwoSchools)
  await until(() => state().memberships.length === 2)
  const first = activeMembershipOf(state())!
  const other = state().memberships.find(membership => membership !== first)!
  const addGrade = (name: string) => service(AcademicRepository).createGrade({name, order: 9})
  const names = async () => (await service(AcademicRepository).loadGrades()).map(({name}) => name)

  await chooseElsewhere(other)
  await expect(addGrade('Ninth')).rejects.toBeInstanceOf(SessionExpiredException)
  expect(state().user?.id).toBe(other.user_id)
  expect(await names()).not.toContain('Ninth')
  await addGrade('Tenth')
  expect(await names()).toContain('Tenth')
  await chooseElsewhere(first)
})

test('whoever only looks is taken along by the first page that they open', async () => {
  await signIn(inTwoSchools)
  await until(() => state().memberships.length === 2)
  const first = activeMembershipOf(state())!
  const other = state().memberships.find(membership => membership !== first)!
  await schoolOfServer()
  await chooseElsewhere(other)
  service(Router).go('/supervisor/students')
  schoolOfServer().catch(() => {})
  await until(() => state().user?.id === other.user_id)
  await chooseElsewhere(first)
})

test('a change waits while another window changes the school, and then does not go out', async () => {
  await signIn(inTwoSchools)
  await until(() => state().memberships.length === 2)
  const first = activeMembershipOf(state())!
  const other = state().memberships.find(membership => membership !== first)!
  const otherWindow = (isChanging: boolean) => {
    const change = {key: 'session_school_uncertain', newValue: String(isChanging)}
    dispatchEvent(Object.assign(new Event('storage'), change))
  }
  otherWindow(true)
  const added = service(AcademicRepository).createGrade({name: 'Eleventh', order: 9})
  added.catch(() => {})
  await new Promise(resolve => setTimeout(resolve, 50))
  await chooseElsewhere(other)
  otherWindow(false)
  await expect(added).rejects.toBeInstanceOf(SessionExpiredException)
  expect(state().user?.id).toBe(other.user_id)
  await chooseElsewhere(first)
})

test('a program that ended in the middle of a change of school comes back to the first', async () => {
  await signIn(inTwoSchools)
  await until(() => state().memberships.length === 2)
  const first = activeMembershipOf(state())!
  const other = state().memberships.find(membership => membership !== first)!
  await fault('AuthActiveMembershipSwitch', {drop: 'reply'})
  // The network goes as soon as the change is on its way.
  const {fetch} = globalThis
  const network = vi.spyOn(globalThis, 'fetch').mockImplementation((address, request) => {
    const answer = fetch(address, request)
    if (String(request?.body).includes('AuthActiveMembershipSwitch')) settings.apiUrl = 'http://127.0.0.1:1'
    return answer
  })
  await expect(session.switchMembership(other)).rejects.toThrow()

  network.mockRestore()
  settings.apiUrl = server.url
  await startProgram()
  await session.restore()
  expect(activeMembershipOf(state())).toEqual(first)
  expect(await schoolOfServer()).toBe(first.school!.id)
})

test('whoever signs out is signed out, also when the program ends before the server has answered', async () => {
  await signIn(teacher)
  await whenKnown()
  preferences.set(`unsent.notes.${state().user!.id}.1`, JSON.stringify({end: Date.now() + 60_000}))
  await fault('AuthLogout', {delayMs: 300})
  const left = session.logout()
  await startProgram()
  const forgotten = vi.fn()
  service(LogoutHooks).add(forgotten)
  await session.restore()
  expect(session.state.status).toBe('unauthenticated')
  expect(state()).toEqual(initialSessionState)
  expect(forgotten).toHaveBeenCalledOnce()
  expect(preferences.keys()).toEqual([])
  await left
})

test.each<[string, string, () => Promise<void>, string]>([
  ['AuthLogoutAll', teacher, () => session.logoutAll(), 'expired'],
  ['UserDeactivate', '0911000015', () => session.deleteAccount(), 'ACCOUNT_DEACTIVATED'],
])(
  'a program that got no answer to %s shows whether that was done, also when it is started anew',
  async (on, phone, leave, reason) => {
    await signIn(phone)
    await whenKnown()
    await fault(on, {drop: 'request'})
    leave().catch(() => {})
    await startProgram()
    const asked = vi.spyOn(service(GraphQLApiEndpoint), 'graphQLCall')
    await session.restore()
    await schoolOfServer()
    expect(session.state.status).toBe('authenticated')
    // A request of the start that is refused while the user leaves would end the session without a reason.
    await until(() => asked.mock.settledResults.every(({type}) => type !== 'incomplete'))
    const typed = `unsent.notes.${state().user!.id}.1`
    preferences.set(typed, JSON.stringify({end: Date.now() + 60_000}))

    await fault(on, {drop: 'reply'})
    await leave().catch(() => {})
    comeBack()
    await until(() => session.state.status === 'unauthenticated')
    expect(state().signOutReason).toBe(reason)
    expect(preferences.get(typed) !== undefined, 'only a session that ran out may go on').toBe(
      reason === 'expired',
    )
  },
)

test('whoever is refused something learns what they may still do', async () => {
  await signIn('0911000011')
  await whenKnown()
  const head = await TestClient.signIn(server, owner)
  const {userRoleList} = await head.ask(
    'query ($input: UserRoleListInput!) {userRoleList(input: $input) {items {role {id}}}}',
    {input: {filter: {userId: state().user!.id}}},
  )
  for (const {role} of userRoleList.items) {
    await head.ask('mutation ($input: RoleUpdateInput!) {roleUpdate(input: $input) {id}}', {
      input: {id: role.id, permissions: ['SECTION_VIEW']},
    })
  }
  const {now} = Date
  vi.spyOn(Date, 'now').mockImplementation(() => now() + 15_000)
  await expect(service(StudentsRepository).listAllStudents({})).rejects.toThrow()
  await until(() => !state().permissions.includes('STUDENT_VIEW'))
  vi.mocked(Date.now).mockRestore()
})

test('a check that falls due during a sign-out does not bring the session back', async () => {
  const timers = vi.spyOn(globalThis, 'setTimeout')
  await fault('UserRoleList', {refuse: 'FORBIDDEN', times: undefined})
  await signIn(teacher)
  await until(() => state().scopeError !== undefined)
  const [check] = timers.mock.calls.find(([, delay]) => delay === 15_000)!
  await fault('AuthLogout', {delayMs: 200})
  const left = session.logout()
  check()
  await left
  expect(session.state.status).toBe('unauthenticated')
})

test.each([
  ['its answer is lost', {drop: 'reply'}],
  ['the server refuses', {refuse: 'FORBIDDEN'}],
])('when a change of school fails because %s, program and server stay with the first', async (_, kind) => {
  await signIn(inTwoSchools)
  await until(() => state().memberships.length === 2)
  const first = activeMembershipOf(state())!
  const other = state().memberships.find(membership => membership !== first)!
  await fault('AuthActiveMembershipSwitch', kind)
  await expect(session.switchMembership(other)).rejects.toThrow()
  expect(await schoolOfServer()).toBe(first.school!.id)
  expect(activeMembershipOf(state())).toEqual(first)
  expect(session.state.status).toBe('authenticated')
})

test('a refused deletion keeps the session; a granted one says goodbye', async () => {
  await signIn(owner)
  await expect(session.deleteAccount()).rejects.toThrow('لا يمكن حذف حساب مالك المدرسة')
  expect(session.state.status).toBe('authenticated')
  await startProgram()
  await session.restore()
  expect(session.state.status).toBe('authenticated')
  await session.logout()
  expect(state().signOutReason).toBeUndefined()

  await signIn('0911000004')
  preferences.set('recent_documents', '[]')
  preferences.set('file_url_cache.file-1', 'https://storage/1')
  await session.deleteAccount()
  expect(state().signOutReason).toBe('ACCOUNT_DELETED')
  expect(preferences.keys()).toEqual([])
})
