import {expect, test} from 'vitest'
import {CalendarBloc} from '#/features/calendar/CalendarBloc'
import type {CalendarRepository} from '#/features/calendar/CalendarRepository'

test('the month that is shown comes first, the others behind it, and each is asked for once', async () => {
  const asked: string[] = []
  const answers: (() => void)[] = []
  const loadCalendarPosts = ({date_from, date_to}: {date_from: string; date_to: string}) => {
    asked.push(`${date_from} – ${date_to}`)
    return new Promise(resolve => answers.push(() => resolve([{id: date_from, due_date: date_from}])))
  }
  const calendar = new CalendarBloc({loadCalendarPosts} as unknown as CalendarRepository)
  const answer = async () => {
    answers.shift()!()
    await new Promise(resolve => setTimeout(resolve))
  }
  void calendar.loadPostsAround('2027-01-15')
  await new Promise(resolve => setTimeout(resolve))
  await answer()
  expect([...calendar.state.posts.months]).toEqual(['2027-01'])
  expect(calendar.state.loads.posts?.status).toBe('success')
  // Turned to while it is on its way.
  void calendar.loadPostsAround('2027-02-01')
  await answer()
  expect(asked).toEqual(['2027-01-01 – 2027-01-31', '2026-10-01 – 2027-04-30'])
  expect(calendar.state.posts.months.size).toBe(7)
})
