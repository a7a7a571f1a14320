import type {Locator, Page} from '@playwright/test'
import type {SchoolServer} from '../school-server/SchoolServer'
import {TestClient} from '../school-server/testClient'
import {button} from './button'
import {comeBack} from './comeBack'
import {hold} from './hold'
import {letPass} from './letPass'
import {moveToOtherSection} from './moveToOtherSection'
import {expect, test} from './test'

test.use({hasTouch: true})

const teacher = '0911000003'

/** The teacher's first section and its mathematics, as a walk through the sheets finds them. */
async function openClass(page: Page, assessment: RegExp) {
  await pickClass(page)
  await button(page, /^اختر التقييم/)
    .first()
    .click()
  await button(page.getByRole('dialog'), assessment).click()
  await expect(scores(page).first()).toBeVisible()
}

async function pickClass(page: Page, grade = /الصف الأول/) {
  // After a reload, the page goes on with its class.
  await page.goto('about:blank')
  await page.goto('/supervisor/grade-entry')
  await button(page, 'اختر الشعبة').click()
  await button(page.getByRole('dialog'), grade).click()
  await button(page.getByRole('dialog'), /^[أبجد]( |$)/)
    .first()
    .click()
}

const scores = (page: Page) => page.getByPlaceholder('—')

/** The server's scores in the first test, by the students' names. */
async function storedScores(school: SchoolServer, name = 'المذاكرة الأولى'): Promise<Map<string, number>> {
  const client = await TestClient.signIn(school, teacher)
  const query = `query ($input: StudentGradeListInput!) {
    studentGradeList(input: $input) {
      items {numeric_score student {first_name last_name} assessment {name}}
    }
  }`
  const assignments = `query ($input: TeacherAssignmentListInput!) {
    teacherAssignmentList(input: $input) {items {subject_id}}
  }`
  const filter = {teacher_user_id: await client.ownId()}
  const {teacherAssignmentList} = await client.ask(assignments, {input: {filter}})
  const [{subject_id}] = teacherAssignmentList.items
  const {studentGradeList} = await client.ask(query, {input: {filter: {subject_id}, limit: 500}})
  return new Map(
    studentGradeList.items
      .filter((grade: {assessment: {name: string}}) => grade.assessment.name === name)
      .map((grade: {numeric_score: number; student: {first_name: string; last_name: string}}) => [
        `${grade.student.first_name} ${grade.student.last_name}`,
        grade.numeric_score,
      ]),
  )
}

const ways = {
  'keyboard alone': {
    goOn: (page: Page) => page.keyboard.press('Enter'),
    save: async (page: Page) => {
      // The focus stays at the button when saving fails.
      const save = button(page, /^حفظ/)
      if (!(await save.evaluate(element => element === document.activeElement)))
        await page.keyboard.press('Tab')
      await page.keyboard.press('Enter')
    },
  },
  'thumb alone': {
    goOn: async (_: Page, next: Locator) => {
      if ((await next.count()) > 0) await next.tap()
    },
    save: (page: Page) => button(page, /^حفظ/).tap(),
  },
}

for (const [way, {goOn, save}] of Object.entries(ways)) {
  test(`a class’s marks are entered by ${way}, with the network gone in the middle`, async ({
    page,
    signIn,
    school,
    context,
  }) => {
    await signIn(teacher)
    await openClass(page, /المذاكرة/)
    const fields = scores(page)
    const count = await fields.count()
    await fields.first().focus()
    const typed: string[] = []
    for (let index = 0; index < count; index++) {
      // In any digits, with any decimal point.
      const mark = ['7', '١٢٫٥', '19.25', '۱۰'][index % 4]!
      if (index === Math.floor(count / 2)) await context.setOffline(true)
      await page.keyboard.type(mark)
      typed.push(['7', '12.5', '19.25', '10'][index % 4]!)
      await goOn(page, fields.nth(index + 1))
    }
    const inFields = fields.evaluateAll(inputs => inputs.map(input => (input as HTMLInputElement).value))
    expect(await inFields).toEqual(typed)
    await save(page)
    await expect(page.getByText('تحقّق من اتصالك بالإنترنت')).toBeVisible()
    await context.setOffline(false)
    await save(page)
    await expect(page.getByText('حُفظت العلامات')).toBeVisible()
    const names = await fields.evaluateAll(inputs => inputs.map(input => input.getAttribute('aria-label')!))
    const stored = await storedScores(school)
    expect(names.map(name => stored.get(name))).toEqual(typed.map(Number))
  })
}

test('a subject without assessments gets one on the way, and the class’s results follow its marks', async ({
  page,
  signIn,
}) => {
  await signIn('0911000001')
  await page.goto('/supervisor/reports/marks')
  await button(page, 'اختر الشعبة').last().click()
  await button(page.getByRole('dialog'), /الصف الأول/).click()
  await button(page.getByRole('dialog'), /^ج( |$)/).click()
  await page.getByRole('radio', {name: 'المواد'}).click()
  const results = button(page, /^التربية الدينية/)
  await expect(results).not.toContainText('75%')
  await results.click()

  await button(page, 'إضافة تقييم').click()
  await expect(page.getByText('لا توجد تقييمات بعد')).toBeVisible()
  await button(page, 'إضافة تقييم').last().click()
  await expect(page.getByRole('radio', {name: 'شفهي'})).toBeChecked()
  await page.getByRole('textbox', {name: 'العلامة العظمى'}).fill('20')
  await page.keyboard.press('Enter')
  await expect(page.getByRole('dialog')).toBeHidden()
  await button(page, 'رجوع').click()

  await scores(page).first().fill('15')
  await button(page, /^حفظ/).click()
  await expect(page.getByText('حُفظت العلامات')).toBeVisible()
  await button(page, 'رجوع').click()
  await expect(results).toContainText('75%')
})

test('a slip while typing from a list shifts no other mark, and nothing is saved until it is corrected', async ({
  page,
  signIn,
  school,
}) => {
  await signIn(teacher)
  await openClass(page, /المذاكرة/)
  await scores(page).first().focus()
  const typed = ['8', '120', '9', '1o', '٧٫٥', '7 6', '6']
  for (const mark of typed) {
    await page.keyboard.type(mark)
    await page.keyboard.press('Enter')
  }
  const shown = ['8', '120', '9', '1o', '7.5', '7 6', '6']
  for (const [index, mark] of shown.entries()) await expect(scores(page).nth(index)).toHaveValue(mark)
  await expect(page.getByRole('alert')).toHaveCount(3)
  await expect(scores(page).nth(1)).toHaveAccessibleDescription(/بين 0 و.?20/)

  const save = button(page, /^حفظ \d علامات/)
  for (const [index, mark] of [
    [1, '12'],
    [3, '10'],
    [5, '6'],
  ] as const) {
    await save.click()
    await expect(scores(page).nth(index)).toBeFocused()
    await page.keyboard.type(mark)
  }
  await save.click()
  await expect(page.getByText('حُفظت العلامات')).toBeVisible()
  const names = await scores(page).evaluateAll(inputs =>
    inputs.map(input => input.getAttribute('aria-label')!),
  )
  const stored = await storedScores(school)
  expect(names.slice(0, 7).map(name => stored.get(name))).toEqual([8, 12, 9, 10, 7.5, 6, 6])
})

test('marks that were typed and not saved outlast the program', async ({page, signIn}) => {
  await signIn(teacher)
  await openClass(page, /المذاكرة/)
  await scores(page).first().fill('7')

  // The next lesson's class is opened in between.
  await pickClass(page, /الصف الثاني/)
  await button(page, /^اختر التقييم/)
    .first()
    .click()
  await button(page.getByRole('dialog'), /المذاكرة/).click()
  await scores(page).first().fill('3')
  await page.reload()
  await expect(scores(page).first()).toHaveValue('3')
  await expect(page.getByText('الرياضيات · الصف الثاني - أ')).toBeVisible()
  await pickClass(page)
  await expect(scores(page).first()).toHaveValue('7')
  await button(page, /^حفظ/).click()
  await expect(page.getByText('حُفظت العلامات')).toBeVisible()
  await page.reload()
  await pickClass(page)
  await expect(button(page, /^اختر التقييم/)).toBeVisible()
  await pickClass(page, /الصف الثاني/)
  await expect(scores(page).first()).toHaveValue('3')
})

test('a class whose page is loaded again on a slow line is still in the present term', async ({
  page,
  signIn,
}) => {
  await signIn(teacher)
  await pickClass(page)
  await expect(page.getByRole('radio', {name: 'الفصل الثاني'})).toBeChecked()
  const goOn = await hold(page, 'AcademicYearList')
  await page.reload()
  await expect(page.getByRole('heading', {name: 'إدخال العلامات'})).toBeVisible()
  await letPass(page, 1000)
  goOn()
  await expect(page.getByRole('radio', {name: 'الفصل الثاني'})).toBeChecked()
})

test('marks that wait can be given up without opening their class', async ({page, signIn}) => {
  await signIn(teacher)
  await openClass(page, /المذاكرة/)
  await scores(page).first().fill('7')
  await page.goto('about:blank')
  await page.goto('/supervisor/grade-entry')
  await button(page, /^حذف: الرياضيات · الصف الأول/).click()
  await button(page.getByRole('dialog'), 'حذف').click()
  await expect(page.getByText(/علامات لم تُحفظ بعد/)).toBeHidden()
})

test('two children of one name are told apart, by eye and by ear', async ({page, signIn}) => {
  await signIn('0911000001')
  const pickFirstSection = async () => {
    await button(page, 'اختر الشعبة').last().click()
    await button(page.getByRole('dialog'), /الصف الأول/).click()
    await button(page.getByRole('dialog'), /^أ( |$)/).click()
  }
  await page.goto('/supervisor/reports/marks')
  await pickFirstSection()
  await expect(button(page, 'روان المصري 10005')).toBeVisible()
  await page.goto('/supervisor/attendance/batch')
  await pickFirstSection()
  await expect(page.getByRole('radiogroup', {name: 'روان المصري, 10005'})).toBeVisible()
  await page.goto('/supervisor/grade-entry')
  await pickFirstSection()
  await button(page.getByRole('dialog'), /^الرياضيات/).click()
  await button(page, 'اختر التقييم').click()
  await button(page.getByRole('dialog'), /المذاكرة/).click()
  await expect(page.getByRole('textbox', {name: 'روان المصري, 10005'})).toBeVisible()
})

test('a mark that has arrived is not saved again, whatever became of its answer', async ({
  page,
  school,
  signIn,
}) => {
  await signIn(teacher)
  await openClass(page, /المذاكرة/)
  const name = (await scores(page).first().getAttribute('aria-label'))!
  await scores(page).first().fill('7.50')
  await school.control('addFault', {on: 'StudentGradeBatchSave', times: 1, drop: 'reply'})
  const request = page.waitForRequest(one => one.postData()?.includes('StudentGradeBatchSave') ?? false)
  await button(page, /^حفظ/).click()
  await expect(page.getByText(/قد يكون التغيير حُفظ/)).toBeVisible()
  await expect(button(page, 'لا توجد تغييرات لحفظها')).toBeVisible()

  const colleague = await TestClient.signIn(school, '0911000001')
  const {input} = (await request).postDataJSON().variables
  await colleague.ask(
    'mutation ($input: StudentGradeBatchSaveInput!) {studentGradeBatchSave(input: $input) {updated_count}}',
    {input: {...input, grades: [{...input.grades[0], numeric_score: 9}]}},
  )
  await openClass(page, /المذاكرة/)
  await expect(page.getByRole('textbox', {name})).toHaveValue('9')
})

test('marks for an assessment that a colleague has made recurring are still there for what takes its place', async ({
  page,
  school,
  signIn,
}) => {
  await signIn(teacher)
  const request = page.waitForRequest(one => one.postData()?.includes('StudentGradeList') ?? false)
  await openClass(page, /المذاكرة/)
  const name = (await scores(page).first().getAttribute('aria-label'))!
  await scores(page).first().fill('7')
  const colleague = await TestClient.signIn(school, '0911000001')
  const convert =
    'mutation ($input: AssessmentSeriesConvertInput!) {assessmentSeriesConvert(input: $input) {id}}'
  const {assessment_id} = (await request).postDataJSON().variables.input.filter
  await colleague.ask(convert, {input: {assessment_id}})
  await button(page, /^حفظ/).click()
  await expect(page.getByText(/حذف أحد الزملاء هذا التقييم/)).toBeVisible()
  await expect(scores(page)).toHaveCount(0)
  await button(page, 'اختر التقييم').click()
  await button(page.getByRole('dialog'), /المذاكرة.*متكرر/).click()
  await expect(page.getByRole('textbox', {name})).toHaveValue('7')
  await button(page, /^حفظ/).click()
  await expect(page.getByText('حُفظت العلامات')).toBeVisible()
})

const day = 24 * 60 * 60

/** Where both the school and the page are so many seconds ahead of now. */
async function beginLater(page: Page, school: SchoolServer, seconds: number) {
  await school.control('moveClock', {seconds})
  await page.clock.install({time: Date.now() + seconds * 1000})
}

test('marks that are entered at midnight stay with their day, and the next one begins empty', async ({
  page,
  school,
  signIn,
}) => {
  const damascus = 3 * 60 * 60
  const untilMidnight = day - ((Date.now() / 1000 + damascus) % day)
  await beginLater(page, school, untilMidnight - 5 * 60)
  await signIn(teacher)
  await openClass(page, /^أسئلة شفهية/)
  const session = button(page, /^جلسة اليوم/)
  await expect(session).toContainText('0 من')
  await scores(page).first().fill('7')

  await school.control('moveClock', {seconds: 6 * 60})
  await page.clock.fastForward(6 * 60_000)
  await button(page, /^جلسة سابقة.* 0 من/).waitFor()
  await button(page, /^حفظ/).click()
  await button(page, /^جلسة سابقة.* 1 من/).waitFor()
  await button(page, /^العودة/).click()
  await expect(session).toContainText('0 من')
})

test('a recurring assessment whose term has ended is shown as it was at last, and can be corrected', async ({
  page,
  school,
  signIn,
}) => {
  await beginLater(page, school, 130 * day)
  await signIn(teacher)
  await openClass(page, /^أسئلة شفهية/)
  await expect(button(page, /^جلسة سابقة.* 5 من/)).toBeVisible()
  await scores(page).first().fill('0')
  await button(page, /^حفظ/).click()
  await expect(page.getByText('حُفظت العلامات')).toBeVisible()
  await expect(scores(page).first()).toHaveValue('0')
})

test('a day of a recurring assessment is deleted with its marks, also when a colleague was quicker', async ({
  page,
  school,
  signIn,
}) => {
  await signIn(teacher)
  const answer = page.waitForResponse(response =>
    Boolean(response.request().postData()?.includes('AssessmentSeriesOccurrenceList')),
  )
  await openClass(page, /^أسئلة شفهية/)
  const {items} = (await (await answer).json()).data.assessmentSeriesOccurrenceList
  const previous = button(page, 'الجلسة السابقة')
  await previous.press('Enter')
  await expect(previous, 'whoever goes back by keys can go on').toBeFocused()
  await button(page, /^جلسة سابقة.* 5 من/).waitFor()
  await scores(page).first().fill('3')

  await button(page, 'كل الجلسات').click()
  const days = button(page, /^حذف الجلسة: /)
  await expect(days).toHaveCount(3)
  const colleague = await TestClient.signIn(school, '0911000001')
  const mutation = `mutation ($id: ID!) {
    assessmentSeriesOccurrenceDelete(id: $id, clear_grades: true) {id}
  }`
  await colleague.ask(mutation, {id: items.at(-1).id})
  await days.last().click()
  await button(page, 'تأكيد').click()
  await expect(page.getByText('حُذفت الجلسة')).toBeVisible()
  await expect(days).toHaveCount(2)

  // The marks that were typed for that day go with it.
  await days.first().click()
  await button(page, 'تأكيد').click()
  await button(page, 'تجاهل العلامات').click()
  await expect(days).toHaveCount(1)
  await page.keyboard.press('Escape')
  await button(page, /^جلسة سابقة.* 0 من/).waitFor()
  await expect(scores(page).first()).toHaveValue('')
})

test('whoever goes back while marks are being saved need not wait, and finds them again when that fails', async ({
  page,
  signIn,
  school,
}) => {
  await signIn('0911000001')
  await page.goto('/supervisor/reports/marks')
  await button(page, 'اختر الشعبة').last().click()
  await button(page.getByRole('dialog'), /الصف الأول/).click()
  await button(page.getByRole('dialog'), /^ج( |$)/).click()
  await page.getByRole('radio', {name: 'المواد'}).click()
  const subject = button(page, /^اللغة العربية/)
  await subject.click()
  await scores(page).first().fill('3.25')
  await school.control('addFault', {on: 'StudentGradeBatchSave', times: 1, refuse: 'CONFLICT'})
  const refuse = await hold(page, 'StudentGradeBatchSave')
  await button(page, /^حفظ/).click()
  await page.goBack()
  await expect(subject).toBeVisible()
  refuse()
  await expect(page.getByText(/رُفض الطلب/)).toBeVisible()
  await subject.click()
  await expect(scores(page).first()).toHaveValue('3.25')
  // Nor do marks seem unsaved that arrive after that.
  const save = await hold(page, 'StudentGradeBatchSave')
  await button(page, /^حفظ/).click()
  await page.goBack()
  await subject.click()
  await expect(scores(page).first()).toHaveValue('3.25')
  save()
  await expect(button(page, 'لا توجد تغييرات لحفظها')).toBeVisible()
})

test('marks that could not be saved wait for their class, while another term of it is asked for', async ({
  page,
  school,
  signIn,
}) => {
  await signIn('0911000001')
  await page.goto('/supervisor/reports/marks')
  await button(page, 'اختر الشعبة').last().click()
  await button(page.getByRole('dialog'), /الصف الأول/).click()
  await button(page.getByRole('dialog'), /^ج( |$)/).click()
  await page.getByRole('radio', {name: 'المواد'}).click()
  const subject = button(page, /^اللغة العربية/)
  await subject.click()
  await scores(page).first().fill('3.25')
  await school.control('addFault', {on: 'StudentGradeBatchSave', times: 1, status: 503})
  await button(page, /^حفظ/).click()
  await expect(page.getByRole('alert')).toBeVisible()
  await page.goBack()
  await expect(page.getByRole('dialog')).toContainText('تبقى على هذا الجهاز')
  await button(page, 'الاحتفاظ والمغادرة').click()

  await page.getByRole('radio', {name: 'الفصل الأول'}).click()
  await subject.click()
  await expect(button(page, /^امتحان الفصل الأول/)).toBeVisible()
  await expect(scores(page).first()).not.toHaveValue('3.25')
  const kept = button(page, 'متابعة: اللغة العربية · الصف الأول - ج · المذاكرة الأولى')
  await kept.click()
  await expect(scores(page).first()).toHaveValue('3.25')
  await expect(kept).toBeHidden()
  await button(page, /^حفظ/).click()
  await expect(page.getByText('حُفظت العلامات')).toBeVisible()
})

test('marks above a wrong maximum wait while it is corrected', async ({page, school, signIn}) => {
  await signIn(teacher)
  await page.goto('/teacher/home')
  const request = page.waitForRequest(one => one.postData()?.includes('StudentGradeList') ?? false)
  await openClass(page, /المذاكرة/)
  await scores(page).first().fill('27')
  await button(page, 'رجوع').click()
  await button(page, 'الاحتفاظ والمغادرة').click()
  const office = await TestClient.signIn(school, '0911000001')
  const {assessment_id: id} = (await request).postDataJSON().variables.input.filter
  await office.ask('mutation ($input: AssessmentUpdateInput!) {assessmentUpdate(input: $input) {id}}', {
    input: {id, max_score: 40},
  })
  await page.goto('/supervisor/grade-entry')
  await button(page, /^متابعة: الرياضيات/).click()
  await button(page, 'حفظ علامة واحدة').click()
  await expect(page.getByText('حُفظت العلامات')).toBeVisible()
})

test('who types over a mark reads what a colleague has made of it since the class was opened', async ({
  page,
  school,
  signIn,
}) => {
  await signIn(teacher)
  const request = page.waitForRequest(one => one.postData()?.includes('StudentGradeList') ?? false)
  await openClass(page, /المذاكرة/)
  const {filter} = (await request).postDataJSON().variables.input
  const colleague = await TestClient.signIn(school, '0911000001')
  const {studentGradeList} = await colleague.ask(
    `query ($input: StudentGradeListInput!) {
      studentGradeList(input: $input) {items {student_user_id student {first_name last_name}}}
    }`,
    {input: {filter, limit: 500}},
  )
  const field = scores(page).first()
  const name = await field.getAttribute('aria-label')
  const {student_user_id} = studentGradeList.items.find(
    ({student}: {student: {first_name: string; last_name: string}}) =>
      `${student.first_name} ${student.last_name}` === name,
  )
  const save = (numeric_score: number) =>
    colleague.ask(
      'mutation ($input: StudentGradeBatchSaveInput!) {studentGradeBatchSave(input: $input) {updated_count}}',
      {input: {assessment_id: filter.assessment_id, grades: [{student_user_id, numeric_score}]}},
    )
  await save(2.5)
  await field.fill('12')
  await expect(page.getByText('المسجّل الآن: 2.5')).toBeVisible()
  await save(1.5)
  let failures = 0
  page.on('requestfailed', one => one.postData()?.includes('StudentGradeList') && failures++)
  await page.context().setOffline(true)
  await comeBack(page)
  await expect.poll(() => failures, 'each question is asked twice').toBe(2)
  await page.context().setOffline(false)
  await expect(page.getByText('المسجّل الآن: 1.5')).toBeVisible()
  await field.fill('')
  await expect(page.getByText('ستُحذف العلامة: 1.5')).toBeVisible()
  await field.fill('12')

  await test.step('and of the maximum', async () => {
    await colleague.ask('mutation ($input: AssessmentUpdateInput!) {assessmentUpdate(input: $input) {id}}', {
      input: {id: filter.assessment_id, max_score: 40},
    })
    await button(page, /^حفظ/).click()
    await expect(page.getByRole('dialog')).toContainText('العلامة العظمى الآن 40')
    await button(page, 'حسناً').click()
    await expect(page.getByText('/40').first()).toBeVisible()
  })
})

test('a mark that a colleague has entered since the class was opened is not replaced unseen', async ({
  page,
  school,
  signIn,
}) => {
  await signIn(teacher)
  const answer = page.waitForResponse(response =>
    Boolean(response.request().postData()?.includes('AssessmentSeriesSession(')),
  )
  await openClass(page, /^أسئلة شفهية/)
  const {series, section_id, date, roster} = (await (await answer).json()).data.assessmentSeriesSession
  const {student, student_user_id} = roster.find(({in_turn}: {in_turn: boolean}) => in_turn)
  const colleague = await TestClient.signIn(school, '0911000001')
  await colleague.ask(
    'mutation ($input: StudentGradeBatchSaveInput!) {studentGradeBatchSave(input: $input) {created_count}}',
    {
      input: {
        series_session: {series_id: series.id, section_id, date},
        grades: [{student_user_id, numeric_score: 8}],
      },
    },
  )
  const field = page.getByRole('textbox', {name: `${student.first_name} ${student.last_name}`})
  await expect(field).toHaveValue('')
  await field.fill('7')
  await expect(page.getByText('المسجّل الآن: 8')).toBeVisible()
})

test('what is planned for another section alone is not offered', async ({page, school, signIn}) => {
  await signIn(teacher)
  const request = page.waitForRequest(one => one.postData()?.includes('AssessmentList') ?? false)
  await openClass(page, /المذاكرة/)
  const {subject_id, term_id} = (await request).postDataJSON().variables.input.filter
  const office = await TestClient.signIn(school, '0911000001')
  const {assessmentCategoryList, sectionList} = await office.ask(`{
    assessmentCategoryList(input: {}) {items {id}}
    sectionList(input: {limit: 100}) {items {id name}}
  }`)
  const own = /[أبجد]$/.exec((await page.getByText(/^الرياضيات · الصف الأول\s-\s/).textContent())!)![0]
  const other = sectionList.items.find(({name}: {name: string}) => name !== own)
  const values = {subject_id, term_id, assessment_category_id: assessmentCategoryList.items[0].id}
  for (const more of [{name: 'للشعبة الأخرى', section_id: other.id}, {name: 'لكل الشعب'}]) {
    await office.ask('mutation ($input: AssessmentCreateInput!) {assessmentCreate(input: $input) {id}}', {
      input: {...values, ...more, max_score: 20, weight_percent: 10},
    })
  }
  await pickClass(page)
  await button(page, 'اختر التقييم').click()
  await expect(button(page.getByRole('dialog'), /^لكل الشعب/)).toBeVisible()
  await expect(button(page.getByRole('dialog'), /^للشعبة الأخرى/)).toBeHidden()
})

test('a mark for a child who was moved meanwhile is refused by name, and the others can be saved', async ({
  page,
  school,
  signIn,
}) => {
  await signIn(teacher)
  await openClass(page, /المذاكرة/)
  const name = (await scores(page).first().getAttribute('aria-label'))!
  await scores(page).first().fill('7')
  await scores(page).nth(1).fill('8')
  await moveToOtherSection(school, name)
  await button(page, /^حفظ/).click()
  await expect(page.getByRole('alert').filter({hasText: name})).toContainText('لم تُحفظ أي علامة')
  await button(page, 'حفظ علامة واحدة').click()
  await expect(page.getByText('حُفظت العلامات')).toBeVisible()
})

test('marks that waited and have lost their place can be read: the child was moved, the assessment deleted', async ({
  page,
  school,
  signIn,
}) => {
  await signIn(teacher)
  await openClass(page, /المذاكرة/)
  const name = (await scores(page).first().getAttribute('aria-label'))!
  await scores(page).first().fill('7')
  await scores(page).nth(1).fill('8')
  await school.control('addFault', {on: 'StudentGradeBatchSave', times: 1, status: 503})
  const saving = page.waitForRequest(one => one.postData()?.includes('StudentGradeBatchSave') ?? false)
  await button(page, /^حفظ/).click()
  const request = await saving
  await expect(page.getByRole('alert')).toBeVisible()
  await page.goto('about:blank')
  await moveToOtherSection(school, name)

  await page.goto('/supervisor/grade-entry')
  const goOn = button(page, /^متابعة: الرياضيات/)
  await goOn.click()
  await expect(scores(page).first()).toHaveValue('8')
  await expect(page.getByText(`${name}: 7`)).toBeVisible()
  await button(page, 'حفظ علامة واحدة').click()
  await expect(page.getByText('حُفظت العلامات')).toBeVisible()
  await expect(page.getByText(`${name}: 7`)).toBeVisible()

  await page.goto('about:blank')
  const office = await TestClient.signIn(school, '0911000001')
  const {input} = request.postDataJSON().variables
  await office.ask('mutation ($id: ID!) {assessmentDelete(id: $id, clear_grades: true) {id}}', {
    id: input.assessment_id,
  })
  await page.goto('/supervisor/grade-entry')
  await goOn.click()
  await expect(page.getByText(`${name}: 7`)).toBeVisible()
  await expect(goOn).toBeHidden()
  await button(page, /^حذف: الرياضيات/).click()
  await button(page.getByRole('dialog'), 'حذف').click()
  await expect(page.getByText(`${name}: 7`)).toBeHidden()
})

test('marks that are given up for another assessment are not taken along, nor back', async ({
  page,
  signIn,
}) => {
  await signIn(teacher)
  await openClass(page, /المذاكرة/)
  const field = scores(page).first()
  const stored = await field.inputValue()
  await field.fill(stored === '13' ? '14' : '13')
  const choose = async (from: RegExp, to: RegExp) => {
    await button(page, from).click()
    await button(page.getByRole('dialog'), to).click()
  }
  await choose(/المذاكرة/, /أسئلة شفهية/)
  await button(page, 'تجاهل العلامات').click()
  await choose(/أسئلة شفهية/, /المذاكرة/)
  await expect(field).toHaveValue(stored)
})

test('a class is marked in words, and a second tap takes a word back', async ({page, signIn}) => {
  await signIn('0911000001')
  const openMusic = async () => {
    await pickClass(page)
    await button(page.getByRole('dialog'), /الموسيقا/).click()
  }
  const word = (row: number, name: string) =>
    page.getByRole('radiogroup').nth(row).getByRole('radio', {name, exact: true})
  const save = async () => {
    await button(page, /^حفظ/).click()
    await expect(page.getByText('حُفظت العلامات')).toBeVisible()
  }
  await openMusic()
  await word(0, 'جيد').click()
  await word(1, 'ممتاز').click()
  await save()

  await openMusic()
  await expect(word(1, 'ممتاز')).toBeChecked()
  await word(0, 'جيد').click()
  await save()
  await expect(word(0, 'جيد')).not.toBeChecked()
  await expect(word(1, 'ممتاز')).toBeChecked()
})

test('a word that was deleted meanwhile is not offered again', async ({page, school, signIn}) => {
  const office = await TestClient.signIn(school, '0911000001')
  const {descriptiveScaleTemplateList} = await office.ask(
    '{descriptiveScaleTemplateList(input: {}) {items {id is_default}}}',
  )
  const {id: template_id} = descriptiveScaleTemplateList.items.find(
    ({is_default}: {is_default: boolean}) => is_default,
  )
  const {descriptiveScaleLevelCreate: level} = await office.ask(
    'mutation ($input: DescriptiveScaleLevelCreateInput!) {descriptiveScaleLevelCreate(input: $input) {id}}',
    {input: {template_id, label: 'مقبول', order: 9}},
  )
  await signIn('0911000001')
  await pickClass(page)
  await button(page.getByRole('dialog'), /الموسيقا/).click()
  const words = page.getByRole('radiogroup').first()
  const deleted = words.getByRole('radio', {name: 'مقبول'})
  await deleted.click()
  await office.ask('mutation ($id: ID!) {descriptiveScaleLevelDelete(id: $id) {id}}', level)
  await button(page, /^حفظ/).click()
  await expect(page.getByText(/لم تُحفظ أي علامة/)).toBeVisible()
  await expect(deleted).toBeHidden()
  await words.getByRole('radio', {name: 'جيد'}).click()
  await button(page, /^حفظ/).click()
  await expect(page.getByText('حُفظت العلامات')).toBeVisible()
})

test('the last marks of a year are saved although the next one has begun meanwhile', async ({
  page,
  school,
  signIn,
}) => {
  await signIn(teacher)
  await openClass(page, /المذاكرة/)
  const field = scores(page).first()
  const mark = (await field.inputValue()) === '13' ? '14' : '13'
  await field.fill(mark)
  const office = await TestClient.signIn(school, '0911000001')
  const {academicYearList} = await office.ask('{academicYearList(input: {}) {items {id is_current}}}')
  const {id} = academicYearList.items.find((year: {is_current: boolean}) => year.is_current)
  const newClasses = page.waitForResponse(
    answer => answer.request().postData()?.includes('TeacherAssignmentList') ?? false,
  )
  await office.ask(
    'mutation ($input: AcademicYearRolloverInput!) {academicYearRollover(input: $input) {id}}',
    {input: {current_academic_year_id: id, name: 'العام الجديد'}},
  )
  await (await newClasses).finished()
  await button(page, 'حفظ علامة واحدة').click()
  await expect(page.getByText('حُفظت العلامات')).toBeVisible()
  const name = await field.getAttribute('aria-label')
  expect((await storedScores(school)).get(name!)).toBe(Number(mark))
})
