import type {Page} from '@playwright/test'
import {TestClient} from '../school-server/testClient'
import {expect, test} from './test'

/** Pages that were left stay behind the one on show. */
const button = (page: Page, name: string | RegExp) =>
  page.getByRole('button', {name, exact: true}).filter({visible: true})

async function openStudent(page: Page, name: string) {
  await page.goto('/supervisor/students')
  await page.getByPlaceholder('ابحث عن طالب').fill(name)
  await button(page, new RegExp(name)).first().click()
  await expect(page.getByRole('heading', {name: 'ملف الطالب'})).toBeVisible()
}

test('a teacher gives the last point of a challenge: the row, the child’s page and the post say so', async ({
  page,
  school,
  signIn,
}) => {
  await signIn('0911000003')
  await page.goto('/teacher/announcements')
  await button(page, /^قارئ الشهر/).click()
  const row = button(page, /, [1-3] من 5$/).first()
  const [name, given] = (await row.getAttribute('aria-label'))!.split(/, (\d)/) as [string, string]
  const add = button(page, `إضافة نقطة: ${name}`)
  const note = page.getByRole('textbox', {name: 'ملاحظة (اختياري)'})
  const completed = page.getByText(/^أكمله/)
  const before = await completed.textContent()
  const standing = (points: number) => button(page, `${name}, ${points} من 5`)

  await add.click()
  await button(page, 'إلغاء').click()
  await expect(standing(Number(given))).toBeVisible()

  await school.control('addFault', {on: 'ChallengePointAdd', refuse: 'INTERNAL_SERVER_ERROR', times: 1})
  await add.click()
  await note.fill('قرأ كليلة ودمنة')
  await button(page, 'حفظ').dblclick()
  await expect(page.getByRole('alert')).toBeVisible()
  await expect(note).toHaveValue('قرأ كليلة ودمنة')
  // The answer is lost, and its teacher says that the point is there.
  await school.control('addFault', {on: 'ChallengePointAdd', drop: 'reply', times: 1})
  await button(page, 'حفظ').click()
  await expect(page.getByText(/قد يكون التغيير حُفظ/)).toBeVisible()
  await button(page, 'حفظ').click()
  await button(page, /^قرأ كليلة ودمنة/).click()
  await expect(page.getByRole('dialog')).toBeHidden()
  for (let points = Number(given) + 1; points < 5; points++) {
    await expect(standing(points)).toBeVisible()
    await add.click()
    await button(page, 'حفظ').click()
  }
  await expect(button(page, `${name}, 5 من 5, اكتمل`)).toBeVisible()
  await expect(add).toBeDisabled()
  await expect(completed).not.toHaveText(before!)

  await openStudent(page, name)
  await button(page, /^التحديات/).click()
  await expect(page.getByText('اكتمل')).toBeVisible()
  await button(page, 'النقطة 1: قارئ الشهر').click()
  await expect(page.getByRole('dialog')).toContainText('من منحها')
})

test('a teacher notes what a child is good at; a parent’s photo opens from what it did at home', async ({
  page,
  school,
  signIn,
}) => {
  await signIn('0911000003')
  await openStudent(page, 'شادي الأحمد')
  await button(page, /^ملاحظات ومهارات/).click()
  await button(page, 'إضافة ملاحظة').click()
  const title = page.getByRole('textbox', {name: 'العنوان', exact: true})
  await title.fill('يعزف على العود')
  // After a reload, the page still offers the note that was being written, and knows about whom.
  page.once('dialog', dialog => dialog.accept())
  await page.reload()
  await button(page, 'متابعة: يعزف على العود · شادي الأحمد').click()
  await expect(title).toHaveValue('يعزف على العود')
  await page.getByRole('switch', {name: 'يظهر لأولياء الأمور'}).click()
  await button(page, 'إرسال الإعلان').click()
  await expect(page.getByRole('heading', {name: 'ملاحظات ومهارات'})).toBeVisible()
  await expect(page.getByText('يعزف على العود').filter({visible: true})).toBeVisible()
  await expect(page.getByText('مخفي عن أولياء الأمور').filter({visible: true}).first()).toBeVisible()

  // The page that was left may still be moving out.
  await expect(button(page, 'رجوع')).toHaveCount(1)
  await button(page, 'رجوع').click()
  await expect(button(page, /^ملاحظات ومهارات ?2$/)).toBeVisible()
  await button(page, /^السلوك الإيجابي في المنزل/).click()
  await button(page, /1 من \d/)
    .first()
    .click()
  await expect(page).toHaveURL('/media-viewer')

  // A teacher may not go on with a note of a kind that the school now keeps for its management.
  const head = await TestClient.signIn(school, '0911000001')
  await head.ask(
    'mutation {postTypeSettingUpdate(input: {type: BEHAVIOR, enabled: true, audience: SUPERVISORS}) {id}}',
  )
  await openStudent(page, 'شادي الأحمد')
  await button(page, /^السلوك ?\d*$/).click()
  await button(page, 'إضافة ملاحظة').click()
  await expect(page.getByText('لا يمكنك كتابة إعلان من هذا النوع. اختر نوعاً آخر.')).toBeVisible()
})

test('a point that somebody else gives shows on the child’s open page', async ({page, school, signIn}) => {
  const teacher = await TestClient.signIn(school, '0911000003')
  const {announcementSentList} = await teacher.ask('{announcementSentList {items {id type}}}')
  const {id} = announcementSentList.items.find(({type}: {type: string}) => type === 'POINTS_CHALLENGE')
  const {challengeRoster} = await teacher.ask(
    `query ($id: ID!) {
      challengeRoster(announcement_id: $id) {rows {student_user_id points_count student {first_name last_name}}}
    }`,
    {id},
  )
  const row = challengeRoster.rows.find(({points_count: count}: {points_count: number}) => count === 2)
  await signIn('0911000003')
  await openStudent(page, `${row.student.first_name} ${row.student.last_name}`)
  await button(page, /^التحديات/).click()
  await expect(page.getByText('2 من 5')).toBeVisible()
  const owner = await TestClient.signIn(school, '0911000001')
  await owner.ask('mutation ($input: ChallengePointAddInput!) {challengePointAdd(input: $input) {id}}', {
    input: {announcement_id: id, student_user_id: row.student_user_id},
  })
  await expect(page.getByText('3 من 5')).toBeVisible()
})
