import {expect, test} from './test'

test.use({locale: 'en', timezoneId: 'Asia/Damascus'})

const dayName = (daysFromToday: number) => {
  const date = new Date(Date.now() + daysFromToday * 24 * 60 * 60 * 1000)
  const part = (options: object) => date.toLocaleDateString('en', {timeZone: 'Asia/Damascus', ...options})
  return `${part({weekday: 'long'})} ${part({day: 'numeric'})} ${part({month: 'short'})} ${part({year: 'numeric'})}`
}

test('a teacher finds today’s lessons, and opens an exam of next week', async ({page, signIn}) => {
  await signIn('0911000003')
  await page.goto('/teacher/calendar')
  await expect(page.getByRole('button', {name: `${dayName(0)}, School day`})).toHaveAttribute(
    'aria-pressed',
    'true',
  )
  await expect(page.getByText('الرياضيات').first()).toBeVisible()

  // A slow hand on the mouse, or a busy machine.
  await page.getByRole('button', {name: 'Next week'}).click({delay: 700})
  const exam = page.getByRole('button', {name: new RegExp(`^${dayName(8)}.*Exam`)})
  // Whoever taps it sees it first; a test alone would pull it into view while the page is still turning.
  await expect(exam).toBeInViewport({ratio: 1})
  await exam.click()
  await page.getByRole('button', {name: /امتحان الرياضيات/}).click()
  await expect(page).toHaveURL(/notifications\/detail$/)
  await page.goBack()
  await expect(exam).toHaveAttribute('aria-pressed', 'true')

  await page.getByRole('button', {name: 'Week', exact: true}).click()
  await page.reload()
  await expect(page.getByRole('button', {name: 'Next month'})).toBeVisible()
})

test('what could not be loaded is no empty day', async ({page, school, signIn}) => {
  await signIn('0911000001')
  await school.control('addFault', {on: 'AnnouncementCalendar', status: 503})
  await page.goto('/supervisor/calendar')
  const retry = page.getByRole('button', {name: 'Retry'})
  await expect(retry).toBeVisible()
  await expect(page.getByText('Nothing on this day')).toBeHidden()
  await school.control('clearFaults')
  await retry.click()
  await expect(page.getByText('اجتماع المعلمين')).toBeVisible()
})
