import {beforeEach, expect, test} from 'vitest'
import {currentDownloadOrigin, openDownloadOrigin} from '#/school/files/downloadOrigin'
import {SessionCubit} from '#/session/SessionCubit'
import type {SessionState} from '#/session/SessionState'
import {Router} from '#/shell/router/Router'
import {forgetServices, service} from '#/shell/service'

const school = (id: string): Partial<SessionState> =>
  ({
    user: {school_id: id},
    memberships: ['s1', 's2'].map(schoolId => ({user_id: `user in ${schoolId}`, school: {id: schoolId}})),
  }) as never

beforeEach(() => {
  forgetServices()
  const rules = {redirect: () => undefined, pageOf: (path: string) => path, recover() {}}
  service(Router).start(rules, '/supervisor/home')
  service(SessionCubit).reset(school('s1'))
  void service(Router).follow('/detail?id=5', {postId: '5', from: null})
})

test('a tap on a notification leads back to the page on which the download was started', () => {
  const origin = JSON.parse(JSON.stringify(currentDownloadOrigin()))
  openDownloadOrigin(origin)
  expect(service(Router).state.pages).toHaveLength(2)
  service(Router).pop()
  openDownloadOrigin(origin)
  expect(service(Router).current).toMatchObject({location: '/detail?id=5', extra: {postId: '5', from: null}})
})

test('a page of another school is not opened, nor one that nobody knows', () => {
  const origin = currentDownloadOrigin()
  service(SessionCubit).reset(school('s2'))
  for (const given of [origin, {}, {location: 7}, undefined]) {
    service(Router).go('/supervisor/home')
    openDownloadOrigin(given)
    expect(service(Router).current).toMatchObject({location: '/downloads', extra: undefined})
  }
})
