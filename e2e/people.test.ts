import type {Page} from '@playwright/test'
import {demoPassword} from '../school-server/sample/demoAccounts'
import {TestClient} from '../school-server/testClient'
import {button} from './button'
import {connect} from './connect'
import {signIn as signInOn} from './signIn'
import {expect, test} from './test'

const owner = '0911000001'

const inSheet = (page: Page, name: string | RegExp) =>
  page.getByRole('dialog').getByRole('button', {name}).first()

test('a child is enrolled with a class, a father whom the school knows, and a mother', async ({
  page,
  school,
  signIn,
}) => {
  const client = await TestClient.signIn(school, owner)
  const {schoolUserList: others} = await client.ask(
    '{schoolUserList(input: {filter: {role: PARENT, search: "0930"}}) {items {auth {phone}}}}',
  )
  await signIn(owner)
  await page.goto('/supervisor/students')
  await button(page, 'إضافة طالب').click()
  await page.getByRole('radio', {name: 'طالب'}).click()
  await page.getByLabel('الاسم', {exact: true}).fill('نور')

  await test.step('what is missing is said at its field', async () => {
    await button(page, 'حفظ').click()
    await expect(page.getByLabel('الكنية', {exact: true})).toBeFocused()
    const problem = page.getByRole('alert').getByText('الكنية')
    await expect(problem).toBeVisible()
    await page.keyboard.type('العلي')
    await expect(problem).toBeHidden()
  })

  await test.step('the class brings its fee', async () => {
    await button(page, /^الصف, /).click()
    await inSheet(page, 'الصف الأول').click()
    await button(page, /^الشعبة, /).click()
    await inSheet(page, /^ب( |$|\d)/).click()
    await button(page, /^الأقساط/).click()
    await page.getByLabel('الحسم').fill('٥٠٠٠٠٠')
    await expect(page.getByText('الصافي: 1500000').first()).toBeVisible()
  })

  await test.step('gives parents to the child', async () => {
    await button(page, /^أولياء الأمور/).click()
    await button(page, 'إضافة ولي أمر').click()
    await page.getByRole('radio', {name: 'الأب', exact: true}).click()
    await page.getByRole('radio', {name: 'حساب موجود'}).click()
    await button(page, /^ابحث عن ولي أمر/).click()
    await page.getByRole('dialog').getByRole('searchbox').fill('مازن العلي')
    await inSheet(page, /مازن العلي/).click()
    await button(page, 'إضافة ولي أمر آخر').click()
    const mother = page.getByRole('radio', {name: 'الأم', exact: true}).last()
    await expect(page.getByRole('radio', {name: /^الأب/}).last()).toBeDisabled()
    await mother.click()
    await page.getByLabel('اسم الأم').last().fill('هدى')
    await page.getByLabel('رقم الهاتف').fill(others.items[0].auth.phone)
  })

  await test.step('all of it is there again after the program has ended', async () => {
    page.on('dialog', question => question.accept())
    await page.reload()
    await button(page, 'متابعة: نور العلي').click()
  })

  await test.step('a refused phone keeps all that was typed, and a double tap enrolls one child', async () => {
    await button(page, 'حفظ').click()
    await expect(page.getByLabel('رقم الهاتف')).toBeFocused()
    await expect(page.getByText('رقم الهاتف مستخدم لحساب آخر').first()).toBeVisible()
    await page.getByLabel('رقم الهاتف').fill('٠٩٣٣١١٢٢٣٣')
    await button(page, 'حفظ').dblclick()
    await expect(page.getByText('أُنشئ قسط واحد')).toBeVisible()
  })

  await page.goto('/supervisor/students')
  await page.getByRole('searchbox').fill('نور العلي')
  await page.getByRole('button', {name: /نور العلي.*الصف الأول — ب/}).click()
  await expect(page.getByRole('heading', {name: 'نور العلي'}).first()).toBeVisible()
})

test('a refused child is not taken for a namesake, and after a lost answer a person says which child it is', async ({
  page,
  school,
  signIn,
}) => {
  const colleague = await TestClient.signIn(school, '0911000002')
  const namesakes = async () => {
    const {studentList} = await colleague.ask('{studentList(input: {filter: {search: "نور العلي"}}) {total}}')
    return studentList.total
  }
  const before = await namesakes()
  const open = async () => {
    await page.goto('/supervisor/students')
    await button(page, 'إضافة طالب').click()
  }
  const save = () => button(page, 'حفظ').click()
  await signIn(owner)
  await open()
  await page.getByLabel('الاسم', {exact: true}).fill('نور')
  await page.getByLabel('الكنية', {exact: true}).fill('العلي')
  await button(page, /^الصف, /).click()
  await inSheet(page, 'الصف الأول').click()
  await button(page, /^الشعبة, /).click()
  await inSheet(page, /^ب( |$|\d)/).click()

  await colleague.ask(
    'mutation ($input: StudentEnrollInput!) {studentEnroll(input: $input) {student {id}}}',
    {
      input: {first_name: 'نور', last_name: 'العلي'},
    },
  )
  await school.control('addFault', {on: 'StudentEnroll', times: 1, refuse: 'BAD_USER_INPUT'})
  await save()
  await expect(page.getByRole('alert')).toBeVisible()
  await expect(page.getByLabel('الكنية', {exact: true})).toHaveValue('العلي')

  await school.control('addFault', {on: 'StudentEnroll', times: 1, drop: 'reply'})
  await save()
  await expect(page.getByText(/قد يكون التغيير حُفظ رغم ذلك/)).toBeVisible()
  page.once('dialog', question => question.accept())
  await open()
  await button(page, 'متابعة: نور العلي').click()
  await expect(button(page, /^الشعبة, ب/)).toBeVisible()
  await save()
  await button(page.getByRole('dialog'), /^نور العلي.*الصف الأول — ب/).click()
  await expect(button(page, 'إضافة طالب')).toBeVisible()
  expect(await namesakes()).toBe(before + 2)
})

test('a long form outlives a session that ends while it is saved', async ({page, school, signIn}) => {
  await signIn(owner)
  await page.goto('/supervisor/students')
  await button(page, 'إضافة طالب').click()
  await page.getByLabel('الاسم', {exact: true}).fill('نور')
  // The form goes on: Enter leads to the next field, and enrolls nobody.
  await page.keyboard.press('Enter')
  await page.keyboard.type('العلي')
  await page.keyboard.press('Enter')
  await school.control('addFault', {on: 'StudentEnroll', times: 1, refuse: 'UNAUTHENTICATED'})
  await button(page, 'حفظ').click()

  await button(page, 'الدخول بكلمة المرور').click()
  await page.getByLabel('البريد الإلكتروني أو رقم الهاتف').fill(owner)
  await page.getByLabel('كلمة المرور', {exact: true}).fill(demoPassword)
  await page.keyboard.press('Enter')
  await button(page, 'إضافة طالب').click()
  await button(page, 'متابعة: نور العلي').click()
  await expect(page.getByLabel('الكنية', {exact: true})).toHaveValue('العلي')
})

test('a new supervisor does the one task of the role, in the grade that is theirs, and sees nothing else', async ({
  page,
  signIn,
  browser,
  school,
}) => {
  test.slow()
  const [phone, password] = ['0933445566', 'sami-2026']
  await signIn(owner)

  await test.step('makes a role that only marks attendance', async () => {
    await page.goto('/supervisor/staff-tab')
    await button(page, 'الأدوار والصلاحيات').click()
    await button(page, 'إضافة دور').click()
    await page.getByLabel('اسم الدور').fill('مراقب الصف الثاني')
    await button(page, 'اختر الصلاحيات').click()
    await page.getByRole('checkbox', {name: 'تسجيل الحضور'}).click()
    // Ticked rows are not lost by a tap beside the sheet.
    await page.keyboard.press('Escape')
    await button(page, 'متابعة التعديل').click()
    await button(page, /^تأكيد/).click()
    await button(page, 'حفظ').dblclick()
    await expect(page.getByRole('button', {name: /^مراقب الصف الثاني.*صلاحية واحدة/})).toHaveCount(1)
  })

  await test.step('adds a supervisor for one grade, though the answer is lost', async () => {
    await page.goto('/supervisor/staff-tab')
    await button(page, 'إضافة إلى الكادر').click()
    await page.getByRole('radio', {name: 'مشرف', exact: true}).click()
    await page.getByLabel('الاسم', {exact: true}).fill('سامي')
    await page.getByLabel('الكنية', {exact: true}).fill('الأسعد')
    await page.getByLabel('رقم الهاتف').fill(phone)
    await button(page, /^إضافة بريد وكلمة مرور/).click()
    await page.getByLabel('كلمة المرور', {exact: true}).fill(password)
    for (const refusal of ['', 'أُضيف هذا الصف أو هذه الشعبة من قبل']) {
      await button(page, 'إضافة صف أو شعبة').click()
      await inSheet(page, 'الصف الثاني').click()
      await inSheet(page, 'كل الشُّعب').click()
      if (refusal) await expect(page.getByText(refusal)).toBeVisible()
    }
    await school.control('addFault', {on: 'SchoolUserCreate', times: 1, drop: 'reply'})
    await button(page, 'حفظ').click()
    await expect(page.getByText(/قد يكون التغيير حُفظ رغم ذلك/)).toBeVisible()
    await button(page, 'حفظ').click()
    await button(page.getByRole('dialog'), /^سامي الأسعد/).click()
    await expect(page.getByRole('heading', {name: 'الكادر'})).toBeVisible()
  })

  await test.step('gives the supervisor the role', async () => {
    await page.goto('/supervisor/roles')
    await button(page, 'إعطاء الدور: مراقب الصف الثاني').click()
    await expect(inSheet(page, /وائل الدرويش.*موقوف/)).toBeVisible()
    await page.getByRole('dialog').getByRole('searchbox').fill('سامي الأسعد')
    await inSheet(page, /سامي الأسعد/).click()
    await expect(page.getByText('لن تبقى لدى سامي الأسعد إلا صلاحيات هذا الدور.')).toBeVisible()
    await inSheet(page, 'إعطاء الدور').click()
    await expect(page.getByText('لدى سامي الأسعد الآن دور «مراقب الصف الثاني»')).toBeVisible()
  })

  const own = await browser.newPage({locale: 'ar', baseURL: process.env.PROGRAM_URL})
  const errors = await connect(own, school)
  await test.step('who signs in with the password, and finds the task', async () => {
    await own.goto('/login-password')
    await own.getByLabel(/رقم الهاتف/).fill(phone)
    await own.getByLabel('كلمة المرور', {exact: true}).fill(password)
    await own.keyboard.press('Enter')
    await own.getByRole('button', {name: 'تسجيل الحضور'}).first().click()
    await own.getByRole('button', {name: 'اختر الشعبة'}).click()
    const offered = own.getByRole('dialog').getByRole('button')
    await expect(offered.filter({hasText: /^أ/})).toBeVisible()
    await expect(own.getByRole('dialog').getByText(/الصف الثاني/)).toBeVisible()
    await expect(own.getByRole('dialog').getByText(/الصف الأول/)).toHaveCount(0)
    await offered.filter({hasText: /^أ/}).click()
    await expect(own.getByRole('main').getByRole('radiogroup').first()).toBeVisible()
  })

  await test.step('but no other page, by whatever address', async () => {
    for (const path of [
      'students',
      'staff-tab',
      'users/create',
      'roles',
      'subjects',
      'tuition-plans',
      'buses',
    ]) {
      await own.goto(`/supervisor/${path}`)
      await expect(own.getByText('هذه الصفحة ليست من صلاحياتك.'), path).toBeVisible()
    }
  })
  expect(errors).toEqual([])
  await own.close()
})

test('nobody gets all rights by mistake for good', async ({page, signIn}) => {
  await signIn(owner)
  await page.goto('/supervisor/staff-tab')
  await button(page, 'إضافة إلى الكادر').click()
  await page.getByLabel('الاسم', {exact: true}).fill('سلمى')
  await page.getByLabel('الكنية', {exact: true}).fill('الأسعد')
  await page.getByLabel('رقم الهاتف').fill('0933445566')
  await button(page, 'حفظ').click()
  await expect(page.getByText('هل تريد إضافة سلمى الأسعد بدور «مشرف عام»؟')).toBeVisible()
  await inSheet(page, 'إلغاء').click()
  await page.getByRole('radio', {name: 'معلّم'}).click()
  await button(page, 'حفظ').click()
  await expect(page.getByRole('heading', {name: 'الكادر'})).toBeVisible()

  await page.goto('/supervisor/roles')
  await button(page, 'إعطاء الدور: مشرف عام').click()
  const sheet = page.getByRole('dialog')
  await button(sheet, 'معلّم').click()
  await sheet.getByRole('searchbox').fill('سلمى الأسعد')
  await inSheet(page, /سلمى الأسعد/).click()
  await expect(page.getByText('هل تريد إعطاء سلمى الأسعد دور «مشرف عام»؟')).toBeVisible()
  await expect(sheet.last()).toContainText('يرى المشرف العام كل ما في المدرسة ويغيّره')
  await inSheet(page, 'إعطاء الدور').click()
  await expect(page.getByText('لدى سلمى الأسعد الآن دور «مشرف عام»')).toBeVisible()

  await page.goto('/supervisor/staff-tab')
  await page.getByRole('searchbox').fill('سلمى الأسعد')
  await button(page, /^سلمى الأسعد/).click()
  const removals = page.getByRole('button', {name: /^إزالة الدور/})
  await expect(removals).toHaveAccessibleName('إزالة الدور: مشرف عام')
  await removals.click()
  await inSheet(page, 'تأكيد').click()
  await expect(removals).toHaveCount(0)

  // Her role keeps her from nearly everything that supervisors see.
  await page.goto('/supervisor/staff-tab')
  await page.getByRole('searchbox').fill('هبة الرفاعي')
  await button(page, /^هبة الرفاعي/).click()
  await removals.click()
  await expect(sheet).toContainText(/يعود دور «مشرف»، ويتيح أيضاً: .*السلوك.*الأقساط/)
})

test('whoever is added without the rest of what was entered is not taken for somebody who is missing', async ({
  page,
  school,
  signIn,
}) => {
  await signIn(owner)
  await page.goto('/supervisor/staff-tab')
  await button(page, 'إضافة إلى الكادر').click()
  await page.getByRole('radio', {name: 'مشرف', exact: true}).click()
  await page.getByLabel('الاسم', {exact: true}).fill('سامي')
  await page.getByLabel('الكنية', {exact: true}).fill('الأسعد')
  await page.getByLabel('رقم الهاتف').fill('0933445566')
  await button(page, 'إضافة صف أو شعبة').click()
  await inSheet(page, 'الصف الثاني').click()
  await inSheet(page, 'كل الشُّعب').click()
  await school.control('addFault', {on: 'UserRoleAssign', times: 1, refuse: 'CONFLICT'})
  await button(page, 'حفظ').click()
  await expect(page.getByRole('dialog')).toContainText(
    /أُضيف المشرف، ولم تُحفظ كل الصفوف.*يشرف على المدرسة كلها/s,
  )
  await button(page, 'حسناً').click()

  await page.goto('/supervisor/students')
  await button(page, 'إضافة طالب').click()
  await page.getByLabel('الاسم', {exact: true}).fill('نور')
  await page.getByLabel('الكنية', {exact: true}).fill('الزين')
  await page.getByRole('switch', {name: 'الاشتراك في الحافلة'}).click()
  await button(page, /^اختر الحافلة/).click()
  await inSheet(page, /^حافلة 1/).click()
  // On a bus without one of its trips the child would be brought nowhere.
  await button(page, 'حفظ').click()
  await expect(page.getByRole('alert')).toHaveText('اختر الرحلة')
  await button(page, /^اختر الرحلة/).click()
  await expect(button(page, /كفرسوسة/)).toBeVisible()
  await school.control('addFault', {on: 'BusTemplateStudentAssign', times: 1, refuse: 'CONFLICT'})
  await button(page, 'حفظ').click()
  await expect(page.getByText(/^تم تسجيل الطالب، ولم يُضَف إلى رحلة الحافلة/)).toBeVisible()
})

test('a child who is linked in a parent’s form shows on the page behind it', async ({page, signIn}) => {
  await signIn(owner)
  await page.goto('/supervisor/students-tab')
  await page.getByRole('radio', {name: 'أولياء الأمور'}).click()
  await page.getByPlaceholder('ابحث عن ولي أمر').fill('مازن العلي')
  await button(page, /^مازن العلي/).click()
  await button(page, 'تعديل البيانات').click()
  await button(page, 'ربط طالب').click()
  const sheet = page.getByRole('dialog')
  await sheet.getByRole('searchbox').fill('10003')
  await sheet.getByRole('button', {name: /10003/}).click()
  await sheet.getByRole('radio', {name: 'الوصي'}).click()
  await sheet.getByRole('button', {name: 'حفظ'}).click()
  await expect(sheet).toBeHidden()
  await page.goBack()
  await expect(page.getByRole('heading', {name: 'الملف الشخصي'}).filter({visible: true})).toBeVisible()
  // The page that was left may still be moving out.
  await expect(page.getByRole('main').getByText('أسيل المصري')).toBeVisible()
})

test('a supervisor is limited to a section and a grade, and is told to be in charge of all without them', async ({
  page,
  signIn,
  browser,
  school,
}) => {
  await signIn(owner)
  await page.goto('/supervisor/staff-tab')
  await page.getByRole('searchbox').fill('هبة الرفاعي')
  await button(page, /^هبة الرفاعي/).click()
  await expect(page.getByText('إشراف على المدرسة كلها')).toBeVisible()

  const add = async (grade: string, section: string | RegExp) => {
    await button(page, 'إضافة صف أو شعبة').click()
    await inSheet(page, grade).click()
    await inSheet(page, section).click()
  }
  for (const refusal of ['', 'أُضيف هذا الصف أو هذه الشعبة من قبل']) {
    await add('الصف الأول', /^ب( |$|\d)/)
    await expect(page.getByText(refusal || 'الصف الأول — ب')).toBeVisible()
  }
  await school.control('addFault', {on: 'UserRoleAssign', times: 1, drop: 'reply'})
  await add('الصف الثاني', 'كل الشُّعب')
  await expect(page.getByText('الصف الثاني — كل الشُّعب')).toBeVisible()

  const own = await browser.newPage({locale: 'ar', baseURL: process.env.PROGRAM_URL})
  const errors = await connect(own, school)
  await signInOn(own, school, '0911000011')
  const offered = async () => {
    await own.goto('/supervisor/attendance/batch')
    await own.getByRole('button', {name: 'اختر الشعبة'}).click()
    return own.getByRole('dialog').getByRole('button').filter({hasText: /./})
  }
  await expect(await offered()).toHaveText([/الصف الأول.*شعبة واحدة/, /الصف الثاني.*شعبتان/])

  const remove = async (name: string) => {
    await button(page, `إزالة من الإشراف: ${name}`).click()
    return page.getByRole('dialog')
  }
  const question = await remove('الصف الثاني — كل الشُّعب')
  await expect(question).toContainText('لن يرى المشرف طلاب')
  await button(question, 'تأكيد').click()
  await expect(page.getByText('الصف الثاني — كل الشُّعب')).toHaveCount(0)
  await expect(await offered()).toHaveText([/^ب/])
  await expect(await remove('الصف الأول — ب')).toContainText('المدرسة كلها')
  expect(errors).toEqual([])
  await own.close()
})

test('taking back a newly picked photo leaves the one that the school has', async ({
  page,
  school,
  signIn,
}) => {
  const office = await TestClient.signIn(school, owner)
  const storedPhoto = async () => {
    const student = '{studentList(input: {filter: {search: "10003"}}) {items {user {avatar_file_id}}}}'
    return (await office.ask(student)).studentList.items[0].user.avatar_file_id
  }
  const dot =
    'iVBORw0KGgoAAAANSUhEUgAAAAEAAAABCAYAAAAfFcSJAAAADUlEQVR42mNk+M9QDwADhgGAWjR9awAAAABJRU5ErkJggg=='
  const photo = button(page, /^صورة الطالب/)
  const open = async () => {
    await page.goto('/supervisor/students')
    await page.getByRole('searchbox').fill('10003')
    await button(page, /10003/).click()
    await button(page, 'تعديل').first().click()
  }
  const pick = async (press: () => Promise<unknown>) => {
    const chooser = page.waitForEvent('filechooser')
    await press()
    const file = {name: 'photo.png', mimeType: 'image/png', buffer: Buffer.from(dot, 'base64')}
    await (await chooser).setFiles(file)
    await expect(photo).toBeEnabled()
  }
  const save = async () => {
    await button(page, 'حفظ').click()
    await expect(button(page, 'حفظ')).toBeHidden()
  }
  await signIn(owner)
  await open()
  await pick(() => photo.click())
  await save()
  const stored = await storedPhoto()
  expect(stored).toBeTruthy()

  await open()
  await photo.click()
  await pick(() => page.getByRole('menuitem').first().click())
  await photo.click()
  await page.getByRole('menuitem', {name: 'إزالة الصورة'}).click()
  await page.getByLabel('الاسم', {exact: true}).fill('أسيل ن')
  await save()
  expect(await storedPhoto()).toBe(stored)
})

test('what a supervisor is writing outlasts the moment between an old role and a new one', async ({
  page,
  school,
  signIn,
}) => {
  await signIn('0911000011')
  await page.goto('/supervisor/messages/new-ticket')
  const text = page.getByRole('textbox', {name: 'اكتب إلى أولياء أمور الطالب'})
  await text.fill('أحضروا تقريراً')
  const head = await TestClient.signIn(school, '0911000001')
  const {schoolUserList} = await head.ask(
    '{schoolUserList(input: {filter: {search: "هبة الرفاعي"}}) {items {id}}}',
  )
  const [{id: user_id}] = schoolUserList.items
  const {userRoleList} = await head.ask(
    'query ($input: UserRoleListInput!) {userRoleList(input: $input) {items {id role {id}}}}',
    {input: {filter: {userId: user_id}}},
  )
  const [{id, role}] = userRoleList.items
  const give = (role_id: string) =>
    head.ask('mutation ($input: UserRoleAssignInput!) {userRoleAssign(input: $input) {id}}', {
      input: {user_id, role_id},
    })
  const {roleCreate} = await head.ask(
    'mutation {roleCreate(input: {name: "المعرض", permissions: [GALLERY_VIEW]}) {id}}',
  )
  await give(roleCreate.id)
  await head.ask('mutation ($id: ID!) {userRoleRemove(id: $id) {id}}', {id})
  await expect(text).toBeHidden()
  await give(role.id)
  await button(page, 'متابعة: أحضروا تقريراً').click()
  await expect(text).toHaveValue('أحضروا تقريراً')
})
