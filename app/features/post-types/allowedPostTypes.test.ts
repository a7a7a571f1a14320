import {expect, test, vi} from 'vitest'
import {allowedPostTypes} from '#/features/post-types/AvailablePostTypesCubit'
import {initialSessionState, type SessionUser} from '#/session/SessionState'

vi.mock('#/shell/theme/fonts', () => ({}))

const settings = [
  {type: 'EVENT', enabled: false, audience: 'ALL'},
  {type: 'MEETING', enabled: true, audience: 'GENERAL_SUPERVISORS'},
  {type: 'POLL', enabled: true, audience: 'SUPERVISORS'},
  {type: 'HOMEWORK', enabled: true, audience: 'ALL'},
] as const

test.each([
  ['TEACHER', []],
  ['SUPERVISOR', ['POLL']],
  ['GENERAL_SUPERVISOR', ['MEETING', 'POLL']],
])('of the limited types, a %s may write %s', (role, limited) => {
  const allowed = allowedPostTypes(settings, {...initialSessionState, user: {role} as SessionUser})
  expect(allowed.filter(type => settings.some(setting => setting.type === type))).toEqual(limited)
  expect(allowed).toHaveLength(14 + limited.length)
})

test('a school that only drives buses is offered nothing that needs a subject', () => {
  const allowed = allowedPostTypes([], {...initialSessionState, schoolManagementEnabled: false})
  expect(allowed).toContain('TRIP')
  expect(allowed).not.toContain('ASSESSMENT')
})
