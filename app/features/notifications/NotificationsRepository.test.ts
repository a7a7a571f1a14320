import {expect, test} from 'vitest'
import {NotificationsRepository} from '#/features/notifications/NotificationsRepository'
import type {SchoolApi} from '#/session/SchoolApi'

test('marks that attendance follows at once are news as well, and what was there before is not', async () => {
  const items = [
    ['ATTENDANCE', '2026-03-01T08:00:03Z'],
    ['GRADE', '2026-03-01T08:00:02Z'],
    ['ATTENDANCE', '2026-03-01T08:00:01Z'],
    ['FEES', '2026-03-01T07:59:00Z'],
  ].map(([category, created_at]) => ({created_at, notification: {category}}))
  const api = {runGraphQLQuery: async () => ({items})}
  const repository = new NotificationsRepository(api as unknown as SchoolApi)
  expect(await repository.loadNewestCategories()).toEqual(['ATTENDANCE', 'GRADE'])
})
