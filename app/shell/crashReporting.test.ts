import {beforeEach, expect, test, vi} from 'vitest'
import {crashReports} from '#/platform/crash-reports'
import {ApiException, SessionExpiredException} from '#/session/AppException'
import {userFacingErrorText} from '#/session/userFacingErrorText'
import {configureCrashReporting, filterCrashEvent, reportError} from '#/shell/crashReporting'
import {StateHolder} from '#/state/StateHolder'

const report = vi.spyOn(crashReports, 'report')
const addBreadcrumb = vi.spyOn(crashReports, 'addBreadcrumb')
beforeEach(() => vi.clearAllMocks())

const fault = new TypeError('undefined is not a function')
const conflict = new ApiException('Already there', {code: 'CONFLICT'})
const offline = new ApiException('Check your internet connection', {isNetwork: true})

test.each([
  [conflict, 'backend', 'info', 'Bus.save: Already there'],
  [new SessionExpiredException('Over'), 'backend', 'info', 'Bus.save: Over'],
  [offline, 'connectivity', 'warning', 'Bus.save: Check your internet connection'],
  [
    new Error('read: Connection reset by peer'),
    'connectivity',
    'warning',
    'Bus.save: read: Connection reset by peer',
  ],
])('what is to be expected leaves a trail only: %s', (error, category, level, message) => {
  reportError(error, 'Bus', {operation: 'save'})
  expect(addBreadcrumb).toHaveBeenCalledExactlyOnceWith({message, category, level})
  expect(report).not.toHaveBeenCalled()
})

test('a fault is reported, with where it happened', () => {
  reportError(fault, 'Bus', {operation: 'load', details: {attempts: 2}})
  expect(report).toHaveBeenCalledExactlyOnceWith(fault, {
    tags: {context: 'Bus', operation: 'load'},
    details: {attempts: 2},
    level: 'warning',
  })
})

test('an answer without any known code is a fault of ours or the server', () => {
  reportError(new ApiException('?'), 'Bus')
  expect(report).toHaveBeenCalledOnce()
})

test('a holder reports faults, neither refusals nor lost connections', () => {
  configureCrashReporting()
  for (const error of [conflict, offline, new Error('timed out'), fault])
    StateHolder.onFailure(error, 'BusCubit')
  expect(report).toHaveBeenCalledExactlyOnceWith(fault, {tags: {bloc: 'BusCubit'}})
})

test('the user never reads a fault', () => {
  expect(userFacingErrorText(conflict)).toBe('Already there')
  expect(userFacingErrorText(fault)).toBe('Something went wrong')
  expect(report).toHaveBeenCalledOnce()
})

const answered = (url: string, status_code: number) => ({request: {url}, contexts: {response: {status_code}}})

test.each([
  [false, {}, new Error('Failed host lookup: school.example')],
  [false, {}, new Error('invalid selection start: 4')],
  [true, {}, new Error('Invalid selection start: 4')],
  [false, answered('https://school.example/files/upload-url', 400), undefined],
  [true, answered('https://school.example/files/upload-url', 500), undefined],
  [true, answered('https://school.example/graphql', 400), undefined],
])('a report is sent: %s, for %j %s', (sent, event, error) => {
  expect(filterCrashEvent(event, error)).toBe(sent)
})
