import type {Page} from '@playwright/test'
import type {SchoolServer} from '../school-server/SchoolServer'
import {TestClient} from '../school-server/testClient'
import {button, inSheet, type Job, owner} from './jobs'

/** Opens a page as a link in the program does, without a new start. */
async function open(page: Page, address: string) {
  await page.evaluate(address => {
    history.pushState(null, '', address)
    dispatchEvent(new PopStateEvent('popstate', {state: null}))
  }, address)
}

/** Measures how a page opens, until it shows something. */
const opening = (address: string, something: (page: Page) => ReturnType<typeof button>): Job => ({
  who: owner,
  async run(page, step) {
    await page.goto('/supervisor/home')
    await button(page, /^Students: \d/).waitFor()
    await step('open', () => open(page, address), something(page))
  },
})

/** All sections of the first grade have their marks in mathematics, and the school gives them together. */
async function markFirstGrade(school: SchoolServer) {
  const office = await TestClient.signIn(school, owner)
  const {gradeList} = await office.ask('{gradeList(input: {}) {items {id name}}}')
  const {id: grade_id} = gradeList.items.find(({name}: {name: string}) => name === 'الصف الأول')
  const {subjectList, studentList} = await office.ask(
    `query ($subjects: SubjectListInput!, $students: StudentListInput!) {
      subjectList(input: $subjects) {items {id name}}
      studentList(input: $students) {items {user_id}}
    }`,
    {subjects: {filter: {grade_id}}, students: {filter: {grade_id}, limit: 1000}},
  )
  const {id: subject_id} = subjectList.items.find(({name}: {name: string}) => name === 'الرياضيات')
  const {assessmentList} = await office.ask(
    'query ($input: AssessmentListInput!) {assessmentList(input: $input) {items {id name}}}',
    {input: {filter: {subject_id}}},
  )
  const grades = studentList.items.map(({user_id: student_user_id}: {user_id: string}) => ({
    student_user_id,
    numeric_score: 5,
  }))
  for (const {id: assessment_id} of assessmentList.items) {
    const input = {assessment_id, grades}
    await office.ask(
      'mutation ($input: StudentGradeBatchSaveInput!) {studentGradeBatchSave(input: $input) {created_count}}',
      {input},
    )
  }
}

/** What takes long in a school of 6,000, and hardly any time in others. */
export const largeSchoolJobs: {readonly [name: string]: Job} = {
  'marks of a class': {
    who: owner,
    async run(page, step, school) {
      await markFirstGrade(school)
      await page.goto('/supervisor/home')
      await button(page, /^Students: \d/).waitFor()
      // A reload would open the class of the time before.
      await open(page, '/supervisor/grade-entry')
      await button(page, /^Select section/i).click()
      for (const choice of ['الصف الأول', 'أ', 'الرياضيات']) {
        await inSheet(page, new RegExp(`^${choice}`))
          .first()
          .click()
      }
      await button(page, /^Select assessment/i).click()
      const test = inSheet(page, /المذاكرة/).first()
      const score = page.getByPlaceholder('—')
      await step('students', () => test.click(), score)
      await score.first().fill('7')
      const isSaved = page.getByText('Grades saved')
      await step('save', () => button(page, /^Save/).click(), isSaved)
    },
  },
  'sections to choose from': {
    who: owner,
    async run(page, step) {
      await page.goto('/supervisor/attendance/batch')
      const choose = button(page, 'Select section')
      const grade = inSheet(page, /^الصف الثاني/)
      await step('first time', () => choose.click(), grade)
      await page.keyboard.press('Escape')
      await grade.waitFor({state: 'hidden'})
      await step('again', () => choose.click(), grade)
    },
  },
  'ten children into a class': {
    who: owner,
    async run(page, step) {
      await page.goto('/supervisor/students')
      await button(page, 'Grade').click()
      await inSheet(page, 'الصف الثاني').click()
      await button(page, 'Section').click()
      await inSheet(page, /^ب/).click()
      const count = page
        .getByText(/^\d+ students$/)
        .filter({visible: true})
        .first()
      const before = Number.parseInt(await count.innerText(), 10)
      await button(page, /^Assign Students/).click()
      const students = page.getByRole('dialog').getByRole('checkbox')
      await students.first().waitFor()
      for (let index = 0; index < 10; index++) await students.nth(index).click()
      const isMoved = page.getByText(`${before + 10} students`).filter({visible: true})
      await step('move', () => inSheet(page, 'Assign (10)').click(), isMoved)
    },
  },
  'who has read an announcement': {
    who: owner,
    async run(page, step) {
      await page.goto('/supervisor/announcements')
      await button(page, /معرض العلوم|Science fair/)
        .first()
        .click()
      await step('report', () => button(page, /^Who has read it/).click(), page.getByText(/الصف الأول — /))
    },
  },
  'who lacks a fee': opening('/supervisor/tuition-unbilled', page => button(page, /^Add a fee: /)),
  'what a teacher teaches': {
    who: owner,
    async run(page, step) {
      await page.goto('/supervisor/teacher-assignments')
      const nobody = page.getByText('No assignments found')
      const field = page.getByPlaceholder('Search teachers or staff...')
      await page.getByText(/^\d+ assignments$/).waitFor()
      // By then all students have been looked through.
      await step('find nobody', () => field.fill('ظظظ'), nobody)
    },
  },
  'grades and sections': opening('/supervisor/academic-config/sections', page => button(page, /الصف الأول/)),
  'live map': opening('/supervisor/fleet-live', page => button(page, /حافلة/)),
  'attendance report': opening('/supervisor/reports/attendance', page => button(page, /Absent/)),
}
