import {expect, test} from 'vitest'
import type {AppRole} from '#/session/AppRole'
import {RedirectConfig} from '#/shell/RedirectConfig'

test.each<[AppRole | undefined, string, string | undefined]>([
  [undefined, '/login', undefined],
  [undefined, '/login-password', undefined],
  [undefined, '/supervisor/excuses', '/login'],
  ['teacher', '/supervisor/home', '/teacher/home'],
  ['teacher', '/supervisor/bus-tab', '/teacher/home'],
  ['teacher', '/supervisor/students', undefined],
  ['supervisor', '/teacher/calendar', '/supervisor/home'],
  ['driver', '/supervisor/bus-tab', undefined],
  ['generalSupervisor', '/login', '/supervisor/home'],
  ['generalSupervisor', '/force-update', '/supervisor/home'],
  ['parent', '/teacher/home', '/login'],
  ['parent', '/login', undefined],
  [undefined, '/force-update', '/login'],
])('%s at %s', (role, location, target) => {
  expect(new RedirectConfig().appRedirect(location, role, false)).toBe(target)
})

test('whoever opens a link is taken there once, after the first sign-in', () => {
  const redirects = new RedirectConfig()
  redirects.appRedirect('/supervisor/students?x=1', undefined, false)
  expect(redirects.appRedirect('/login', 'supervisor', false)).toBe('/supervisor/students?x=1')
  expect(redirects.appRedirect('/login', 'supervisor', false)).toBe('/supervisor/home')
  redirects.appRedirect('/supervisor/excuses', undefined, false)
  expect(redirects.appRedirect('/login', 'supervisor', false)).toBe('/supervisor/home')
})

test.each([
  ['/supervisor/home', 'teacher', '/teacher/home'],
  ['/teacher/calendar?day=1', 'driver', '/supervisor/home'],
] as const)('a home’s tab that was opened, %s, is not shown to a %s', (opened, role, home) => {
  const redirects = new RedirectConfig()
  redirects.appRedirect(opened, undefined, false)
  expect(redirects.appRedirect('/login', role, false)).toBe(home)
})

test('a change of school is nothing to come back to', () => {
  const redirects = new RedirectConfig()
  expect(redirects.appRedirect('/switch-school', undefined, false)).toBe('/login')
  expect(redirects.appRedirect('/login', 'teacher', false)).toBe('/teacher/home')
})

test('while an update is required there is nothing else', () => {
  const redirects = new RedirectConfig()
  for (const role of ['teacher', undefined] as const) {
    expect(redirects.appRedirect('/login', role, true)).toBe('/force-update')
    expect(redirects.appRedirect('/force-update', role, true)).toBeUndefined()
  }
})
