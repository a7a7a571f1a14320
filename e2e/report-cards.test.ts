import type {SchoolServer} from '../school-server/SchoolServer'
import {TestClient} from '../school-server/testClient'
import {button} from './button'
import {expect, test} from './test'

const [owner, teacher] = ['0911000001', '0911000003']

/** The teacher's first class, and a student there with a mark in this term's first test. */
async function openClass(school: SchoolServer) {
  const client = await TestClient.signIn(school, teacher)
  const {teacherAssignmentList} = await client.ask(
    `query ($input: TeacherAssignmentListInput!) {
      teacherAssignmentList(input: $input) {items {subject {id name} section {id name grade {name}}}}
    }`,
    {input: {filter: {teacher_user_id: await client.ownId()}}},
  )
  const {subject, section} = teacherAssignmentList.items[0]
  const {assessmentList, studentList} = await client.ask(
    `query ($assessments: AssessmentListInput!, $students: StudentListInput!) {
      assessmentList(input: $assessments) {items {id name}}
      studentList(input: $students) {items {user_id user {first_name last_name}}}
    }`,
    {assessments: {filter: {subject_id: subject.id}}, students: {filter: {section_id: section.id}}},
  )
  const assessment = assessmentList.items.find(({name}: {name: string}) => name === 'المذاكرة الأولى')
  const student = studentList.items[0]
  const mark = (numeric_score: number) =>
    client.ask(
      'mutation ($input: StudentGradeBatchSaveInput!) {studentGradeBatchSave(input: $input) {updated_count}}',
      {input: {assessment_id: assessment.id, grades: [{student_user_id: student.user_id, numeric_score}]}},
    )
  return {subject, section, mark, name: `${student.user.first_name} ${student.user.last_name}`}
}

test('a teacher’s marks reach an open sheet, become report cards, and are announced there when they change', async ({
  page,
  signIn,
  school,
}) => {
  test.slow()
  const {subject, section, mark, name} = await openClass(school)
  await mark(3)
  await signIn(owner)
  const pickSection = async () => {
    await page
      .getByRole('dialog')
      .getByRole('button', {name: new RegExp(`^${section.grade.name}`)})
      .click()
    await page
      .getByRole('dialog')
      .getByRole('button', {name: new RegExp(`^${section.name}( |$)`)})
      .click()
  }

  await test.step('the class’s results lead to the student’s marks, which follow the teacher', async () => {
    await page.goto('/supervisor/reports/marks')
    await button(page, 'اختر الشعبة').last().click()
    await pickSection()
    await button(page, name).first().click()
    const row = button(page, new RegExp(`^${subject.name}`))
    await expect(row).toBeVisible()
    await expect(page.getByText('3 / 20')).toBeVisible()
    await mark(19)
    await expect(page.getByText('19 / 20')).toBeVisible()
  })

  await test.step('a section’s cards are issued and published', async () => {
    await page.goto('/supervisor/report-cards')
    await button(page, 'إصدار جلاء').click()
    await button(page, /^لشعبة أو صف/).click()
    await button(page, 'اختر الشعبة').click()
    await pickSection()
    await button(page, 'معاينة').click()
    await expect(page.getByText('ما سيصدر')).toBeVisible()
    const count = await page.getByText(/^جلاءات جديدة/).textContent()
    await button(page, 'إصدار').click()
    await expect(page.getByText('ما صدر')).toBeVisible()
    await expect(page.getByText(count!)).toBeVisible()
    await button(page, 'رجوع').click()
    // A finger may lie on a card while it is published: the card under it stays the same.
    const card = await button(page, /مسودة الترتيب/)
      .first()
      .elementHandle()
    await button(page, /^نشر الجلاء: /)
      .first()
      .click()
    await button(page, 'نشر الجلاء').last().click()
    await button(page, 'نشر مع ذلك').click()
    await expect.poll(() => card!.textContent()).toContain('منشور')
    await button(page, /^كل الشُّعب/).click()
    await pickSection()
    await button(page, 'نشر الكل').click()
    await button(page, 'نشر الجلاء').last().click()
    // Music has no marks yet.
    await expect(page.getByText('الجلاء غير مكتمل')).toBeVisible()
    await button(page, 'نشر مع ذلك').click()
    await expect(page.getByText(/^المنشورة الآن: \d+/)).toBeVisible()
  })

  await test.step('a mark that changes later is announced on the child’s card, until it is issued again', async () => {
    // The first page of the list may end before this child.
    await page.getByRole('searchbox').fill(name)
    await button(page, new RegExp(name)).first().click()
    await expect(page.getByText('النتائج')).toBeVisible()
    const warning = page.getByText('تغيّرت العلامات بعد إصدار الجلاء')
    await expect(warning).toBeHidden()
    await mark(7)
    await expect(warning).toBeVisible()
    await button(page, 'إعادة الإصدار').first().click()
    await expect(warning).toBeHidden()
  })
})

test('a child’s card is issued with remarks, which stay until they are removed', async ({page, signIn}) => {
  await signIn(owner)
  await page.goto('/supervisor/report-cards')
  // Looks at the shown page: the form before is still seen for a moment.
  const shown = page.getByRole('main')
  const ofTeacher = shown.getByText('مجتهد ويشارك في الصف')
  const ofSupervisor = shown.getByText('يحتاج إلى متابعة في المنزل')
  const child = /^باسل العلي/
  const openForm = async () => {
    await button(page, 'إصدار جلاء').click()
    await button(page, /^لطالب واحد/).click()
    await button(page, /اختر الطالب/).click()
    const sheet = page.getByRole('dialog')
    await button(sheet, /^الصف الأول/).click()
    await button(sheet, /^أ( |$)/).click()
    await button(sheet, child).click()
  }
  const issue = async () => {
    await button(page, 'إصدار').click()
    await button(page, child).click()
    await expect(page.getByText('النتائج')).toBeVisible()
  }
  await page.getByRole('radio', {name: 'العام كاملاً'}).click()
  await openForm()
  await page.getByRole('textbox', {name: 'ملاحظات المعلّم'}).fill('مجتهد ويشارك في الصف')
  await page.getByRole('textbox', {name: 'ملاحظات الإدارة'}).fill('يحتاج إلى متابعة في المنزل')
  await issue()
  await expect(ofTeacher).toBeVisible()
  await expect(ofSupervisor).toBeVisible()

  await button(page, 'رجوع').click()
  await openForm()
  await button(page, /^حذف الملاحظات المحفوظة: ملاحظات المعلّم/).click()
  await issue()
  await expect(ofSupervisor).toBeVisible()
  await expect(ofTeacher).toBeHidden()
})

test('a remark that was written about one child does not go on another’s card', async ({page, signIn}) => {
  await signIn(owner)
  await page.goto('/supervisor/generate-report-card')
  const choose = async (from: RegExp, child: RegExp) => {
    await button(page, from).click()
    const sheet = page.getByRole('dialog')
    await button(sheet, /^الصف الأول/).click()
    await button(sheet, /^أ( |$)/).click()
    await button(sheet, child).click()
  }
  const remark = page.getByRole('textbox', {name: 'ملاحظات المعلّم'})
  await choose(/اختر الطالب/, /^باسل العلي/)
  await remark.fill('سلوكه سيئ ويحتاج إلى متابعة')
  await choose(/باسل العلي/, /^باسل العلي/)
  await expect(remark).toHaveValue('سلوكه سيئ ويحتاج إلى متابعة')
  await choose(/باسل العلي/, /^روان المصري 10005/)
  await expect(remark).toHaveValue('')
})

test('a preview whose answer is lost has saved nothing, and does not say so', async ({
  page,
  school,
  signIn,
}) => {
  await signIn(owner)
  await page.goto('/supervisor/report-cards/bulk')
  await button(page, 'اختر الشعبة').click()
  await button(page.getByRole('dialog'), /^الصف الأول/).click()
  await button(page.getByRole('dialog'), /^أ( |$)/).click()
  await school.control('addFault', {on: 'ReportCardBulkGenerate', times: 1, drop: 'reply'})
  await button(page, 'معاينة').click()
  const failure = page.getByRole('alert')
  await expect(failure).toContainText('تحقّق من اتصالك بالإنترنت')
  await expect(failure).not.toContainText('حُفظ')
})

test('what keeps a page empty is said once, and a single tap brings its terms as well', async ({
  page,
  school,
  signIn,
}) => {
  await signIn(owner)
  for (const on of ['TermList', 'ReportCardList']) await school.control('addFault', {on, status: 503})
  await page.goto('/supervisor/report-cards')
  const retry = button(page, 'إعادة المحاولة')
  await expect(page.getByText('كل الشُّعب')).toBeVisible()
  await expect(retry).toHaveCount(1)
  await school.control('clearFaults')
  await retry.click()
  await expect(page.getByRole('radio', {name: 'الفصل الأول'})).toBeVisible()
  await expect(retry).toHaveCount(0)
})
