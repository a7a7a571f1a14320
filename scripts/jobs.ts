import type {Locator, Page} from '@playwright/test'
import {askTwoClasses} from '../e2e/askTwoClasses'
import type {SchoolServer} from '../school-server/SchoolServer'
import {TestClient} from '../school-server/testClient'

export const [owner, teacher, driver] = ['0911000001', '0911000003', '0911000004']

/** The classes of the teacher. */
const section = /^[جد]/

/** Does something and measures how long it takes until the page shows the result. */
type Measure = (step: string, act: () => Promise<unknown>, until: Locator) => Promise<void>

export interface Job {
  readonly who: string
  readonly run: (page: Page, step: Measure, school: SchoolServer) => Promise<void>
}

export const button = (page: Page | Locator, name: string | RegExp) =>
  page.getByRole('button', {name, exact: typeof name === 'string'}).filter({visible: true})
export const inSheet = (page: Page, name: string | RegExp) => button(page.getByRole('dialog'), name)

export const jobs: {readonly [name: string]: Job} = {
  'who is absent': {
    who: owner,
    async run(page, step) {
      await step('home', () => page.goto('/'), button(page, /^Students: \d/))
      await page.getByRole('tab', {name: 'Settings'}).click()
      const report = button(page, 'Attendance report')
      await report.waitFor()
      await step('report', () => report.click(), button(page, /Absent/))
    },
  },
  'attendance of a class': {
    who: teacher,
    async run(page, step) {
      const record = button(page, 'Record Attendance')
      await step('home', () => page.goto('/'), record)
      const choose = button(page, 'Select section')
      await step('page', () => record.click(), choose)
      await step('sections', () => choose.click(), inSheet(page, section))
      const rows = page.getByRole('main').getByRole('radiogroup')
      await step('students', () => inSheet(page, section).first().click(), rows)
      const isPresent = page.getByRole('radio', {name: /unexcused$/, checked: false})
      const name = (await rows.filter({has: isPresent}).first().getAttribute('aria-label'))!
      const student = page.getByRole('radiogroup', {name, exact: true})
      const absent = (checked: boolean) => student.getByRole('radio', {name: /unexcused$/, checked})
      await step('absent', () => absent(false).click(), absent(true))
      await button(page, 'Submit Attendance').click()
      const isSaved = page.getByText('Attendance submitted successfully')
      await step('submit', () => button(page, 'Submit').click(), isSaved)
    },
  },
  'marks of a class': {
    who: teacher,
    async run(page, step) {
      await page.goto('/')
      await page.getByRole('tab', {name: 'Settings'}).click()
      await step('sections', () => button(page, 'Grade Entry').click(), inSheet(page, section))
      const choose = button(page, /^Select assessment/i)
      await step('page', () => inSheet(page, section).first().click(), choose)
      await step('assessments', () => choose.click(), inSheet(page, /المذاكرة/))
      const fields = page.getByPlaceholder('—')
      await step(
        'students',
        () =>
          inSheet(page, /المذاكرة/)
            .first()
            .click(),
        fields,
      )
      const score = fields.first()
      await score.fill((await score.inputValue()) === '7' ? '8' : '7')
      const isSaved = page.getByRole('alert').or(page.getByRole('status')).filter({hasText: /saved/i})
      await step('save', () => button(page, /^Save/).click(), isSaved)
    },
  },
  'announcement with a photo': {
    who: teacher,
    async run(page, step) {
      await page.goto('/')
      const create = button(page, 'Create Notification')
      await create.waitFor()
      await step('kinds', () => create.click(), inSheet(page, 'General'))
      const title = page.getByRole('textbox', {name: 'Title', exact: true})
      await step('page', () => inSheet(page, 'General').click(), title)
      await step('sections', () => button(page, 'Select section').click(), inSheet(page, section))
      await inSheet(page, section).first().click()
      await title.fill('رحلة إلى القلعة')
      await page.getByRole('textbox', {name: /^Body/}).click()
      await page.keyboard.type('نلتقي الثامنة.')
      const chooser = page.waitForEvent('filechooser')
      await button(page, 'Add photos or files').click()
      await button(page, /^Photos and videos/).click()
      await (await chooser).setFiles('assets/images/favicon.png')
      await page.getByText(/^Uploading/).waitFor({state: 'hidden'})
      await step('send', () => button(page, 'Send announcement').click(), create)
    },
  },
  'call a mother': {
    who: owner,
    async run(page, step) {
      await page.goto('/')
      const students = button(page, /^Students: \d/)
      await students.waitFor()
      await step('list', () => students.click(), button(page, /\d{5}/))
      const found = button(page, /أسيل المصري/)
      await step('find', () => page.getByPlaceholder('Search students...').fill('أسيل المصري'), found)
      await step('student', () => found.first().click(), button(page, /^Parents/))
      const mother = button(page, /Mother/)
      await step('parents', () => button(page, /^Parents/).click(), mother)
      await step('mother', () => mother.click(), page.getByText('Account Details'))
    },
  },
  'record a payment': {
    who: owner,
    async run(page, step) {
      await page.goto('/')
      const plans = button(page, /^Pending Fees: \d/)
      await plans.waitFor()
      const plan = button(page, /SYP/)
      await step('plans', () => plans.click(), plan)
      const add = button(page, 'Add payment')
      await step('plan', () => plan.first().click(), add)
      const amount = page.getByRole('textbox', {name: 'Amount (SYP)'})
      await step('form', () => add.click(), amount)
      // The same sum twice in a day leads to a question.
      await amount.fill(String((Date.now() % 10_000) + 1))
      const isSaved = page.getByText('Payment recorded successfully')
      await step('save', () => inSheet(page, 'Record Payment').click(), isSaved)
    },
  },
  'board a child': {
    who: driver,
    async run(page, step) {
      const go = button(page, /^Start pickup/)
      await step('home', () => page.goto('/'), go)
      const start = button(page, 'Start Trip')
      await step('page', () => go.click(), start)
      const confirm = button(page, 'Confirm the bus location and start the trip')
      await step('place', () => start.click(), confirm)
      const end = button(page, 'End Trip')
      await step('start', () => confirm.click(), end)
      await step(
        'board',
        () =>
          button(page, /^Boarded/)
            .first()
            .click(),
        button(page, /^Undo/),
      )
      await end.click()
      await inSheet(page, 'End Trip').click()
      await start.waitFor()
    },
  },
  'answer a ticket': {
    who: owner,
    async run(page, step) {
      await page.goto('/')
      const ticket = button(page, /تغيير موقف الحافلة/)
      await step('tickets', () => page.getByRole('tab', {name: 'Communication'}).click(), ticket)
      const field = page.getByRole('textbox', {name: 'Type a message'})
      await step('ticket', () => ticket.click(), field)
      const text = `Answer ${Date.now()}`
      await field.fill(text)
      const isSent = page.getByRole('main').getByText(text)
      await step('answer', () => button(page, 'Send message').click(), isSent)
    },
  },
  'running buses': {
    who: owner,
    async run(page, step) {
      await page.goto('/')
      const running = button(page, /^Running trips.*: \d/)
      await running.waitFor()
      await step('buses', () => running.click(), button(page, /حافلة/))
      await step('bus', () => button(page, /حافلة/).first().click(), button(page, /^1 /))
    },
  },
  'approve a post': {
    who: owner,
    async run(page, step, school) {
      const title = `رحلة ${Date.now()}`
      await askTwoClasses(await TestClient.signIn(school, teacher), title)
      await page.goto('/')
      const posts = button(page, /awaiting your approval/)
      await posts.waitFor()
      const waiting = button(page, /^Awaiting approval/)
      await step('posts', () => posts.click(), waiting)
      const post = button(page, new RegExp(`^${title}`))
      await step('waiting', () => waiting.click(), post)
      const approve = button(page, 'Approve')
      await step('post', () => post.click(), approve)
      await step('approve', () => approve.click(), page.getByText('Your decision was saved'))
    },
  },
}
