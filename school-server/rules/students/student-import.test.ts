import {readFileSync} from 'node:fs'
import {join} from 'node:path'
import {afterEach, beforeEach, expect, test} from 'vitest'
import {type SchoolServer, startSchoolServer} from '../../SchoolServer'
import {TestClient} from '../../testClient'

let server: SchoolServer
let owner: TestClient

beforeEach(async () => {
  server = await startSchoolServer()
  owner = await TestClient.signIn(server, '0911000001')
})
afterEach(() => server.close())

async function upload(filename: string, bytes: Buffer): Promise<string> {
  const announced = {filename, mime_type: 'text/csv', size_bytes: bytes.length}
  const answer = await owner.post('/files/upload-url', announced)
  const {file_id, upload_url} = await answer.json()
  await fetch(upload_url, {method: 'PUT', body: new Uint8Array(bytes)})
  await owner.post(`/files/${file_id}/confirm`)
  return file_id
}

const setMapping = (fields: readonly (string | readonly [string, string])[]) =>
  owner.ask(
    `mutation ($input: StudentImportMappingSetInput!) {studentImportMappingSet(input: $input) {id}}`,
    {
      input: {
        columns: fields.map((field, column_index) => {
          const [target_field, note_title] = typeof field === 'string' ? [field] : field
          return {column_index, target_field, note_title}
        }),
      },
    },
  )

const figures =
  'id status total_rows valid_count warning_count error_count created_count skipped_count failed_count'

async function stage(file_id: string) {
  const {studentImportCreate} = await owner.ask(
    `mutation ($input: StudentImportCreateInput!) {studentImportCreate(input: $input) {${figures}}}`,
    {input: {file_id}},
  )
  return studentImportCreate
}

async function rowsOf(import_id: string) {
  const {studentImportRowList} = await owner.ask(
    `query ($input: StudentImportRowListInput!) {studentImportRowList(input: $input) {items {
      row_number status result first_name last_name father_first_name date_of_birth gender parent_phone
      issues {code raw_value}}}}`,
    {input: {import_id, limit: 500}},
  )
  return studentImportRowList.items
}

const approve = async (input: object) => {
  const {studentImportApprove} = await owner.ask(
    `mutation ($input: StudentImportApproveInput!) {studentImportApprove(input: $input) {${figures}}}`,
    {input},
  )
  return studentImportApprove
}

test.each([
  ['UTF-8 with commas', (text: string) => Buffer.from(`\ufeff${text}`)],
  ['UTF-16 with tabs', (text: string) => Buffer.from(`\ufeff${text.replaceAll(',', '\t')}`, 'utf16le')],
])('what is wrong in a file stands at its row, in %s', async (_, encode) => {
  await setMapping(['FULL_NAME', 'DATE_OF_BIRTH', 'GENDER', ['PARENT_PHONE', 'Father'], 'GRADE_NAME'])
  const csv = [
    'الاسم,الميلاد,الجنس,الهاتف,الصف',
    'ليلى سامر الأحمد,5/3/2018,أنثى,933111222,الصف الأول',
    ',,,,',
    'عبد الرحمن وائل نجار,٢٠١٨/٠٣/٠٥,ذكر,+963 933 111 223,الصف الأول',
    'ليلى,31/2/2018,؟,12,روضة',
  ]
  const {id, ...counts} = await stage(await upload('students.csv', encode(csv.join('\r\n'))))
  expect(counts).toMatchObject({total_rows: 3, valid_count: 2, warning_count: 0, error_count: 1})
  expect(await rowsOf(id)).toMatchObject([
    {
      row_number: 2,
      first_name: 'ليلى',
      father_first_name: 'سامر',
      last_name: 'الأحمد',
      parent_phone: '0933111222',
    },
    {
      row_number: 4,
      first_name: 'عبد الرحمن',
      date_of_birth: '2018-03-05',
      gender: 'MALE',
      parent_phone: '0933111223',
    },
    {
      row_number: 5,
      status: 'ERROR',
      issues: [
        {code: 'NAME_SINGLE_TOKEN'},
        {code: 'INVALID_PHONE', raw_value: '12'},
        {code: 'GRADE_WILL_CREATE'},
        {code: 'TUITION_NOT_CONFIGURED'},
        {code: 'INVALID_DATE', raw_value: '31/2/2018'},
        {code: 'INVALID_GENDER', raw_value: '؟'},
      ],
    },
  ])
})

test('beside a column for the father, children keep their whole name', async () => {
  await setMapping(['FULL_NAME', 'FATHER_NAME'])
  const names = [
    ['ليلى سامر الأحمد', 'سامر', 'ليلى'],
    ['فاطمة الزهراء الخطيب', 'سامر', 'فاطمة الزهراء'],
    ['فاطمة الزهراء سامر الخطيب', 'سامر الخطيب', 'فاطمة الزهراء'],
    ['محمد علي سامر علي', 'سامر علي', 'محمد علي'],
    ['محمد نور احمد الحسن', 'أحمد', 'محمد نور'],
    ['نور الهدى سامر نجار', 'المرحوم سامر', 'نور الهدى'],
    ['محمد يوسف عبد الرحمن نجار', 'عبدالرحمن', 'محمد يوسف'],
    ['صلاح الدين نورالدين نجار', 'نور الدين', 'صلاح الدين'],
    ['محمد محمد نجار', 'محمد', 'محمد'],
    ['ليلى محمد سامر حاج علي', 'محمد سامر', 'ليلى'],
  ]
  const csv = ['الاسم,الأب', ...names.map(([name, father]) => `${name},${father}`)]
  const {id} = await stage(await upload('students.csv', Buffer.from(csv.join('\n'))))
  const rows = await rowsOf(id)
  expect(rows.map((row: {first_name: string}) => row.first_name)).toEqual(names.map(([, , first]) => first))
  expect(rows[2]).toMatchObject({father_first_name: 'سامر', last_name: 'الخطيب'})
  expect(rows.at(-1)).toMatchObject({father_first_name: 'محمد سامر', last_name: 'حاج علي'})
})

test('neither the title above a list, nor the total below, nor who stands there twice becomes a student', async () => {
  await server.control('foundSchool', {phone: '0922000001'})
  await setMapping(['FULL_NAME', ['PARENT_PHONE', 'Father']])
  const csv = [
    'مدرسة الأمل,',
    ',',
    'الاسم,الهاتف',
    // The account with this number is another school's.
    'أحمد الخطيب,0922000001',
    'احمد الخطيب,0922000001',
    'أحمد الخطيب,0966111222',
    'أحمد الخطيب 2,0966111333',
    '٣ طلاب,',
    'المجموع 3,',
  ]
  const {id} = await stage(await upload('students.csv', Buffer.from(csv.join('\n'))))
  expect(await rowsOf(id)).toMatchObject([
    {row_number: 4, status: 'VALID', issues: []},
    {status: 'ERROR', issues: [{code: 'SIBLING_SHARED_PARENT'}, {code: 'DUPLICATE_NAME_IN_FILE'}]},
    {status: 'WARNING', issues: [{code: 'DUPLICATE_NAME_IN_FILE'}]},
    {status: 'VALID', first_name: 'أحمد', last_name: 'الخطيب 2'},
    {status: 'ERROR', issues: [{code: 'MISSING_NAME', raw_value: '٣ طلاب'}]},
    {status: 'ERROR', issues: [{code: 'NAME_SINGLE_TOKEN'}]},
  ])
})

test('a number is that of one family, whose children may have a second name', async () => {
  await setMapping(['FULL_NAME', ['PARENT_PHONE', 'Father']])
  const names = ['محمد علي سامر الخطيب', 'محمد نور سامر الخطيب', 'زمرد وائل نجار']
  const csv = ['الاسم,الهاتف', ...names.map(name => `${name},0966111222`)]
  const {id} = await stage(await upload('students.csv', Buffer.from(csv.join('\n'))))
  expect(await rowsOf(id)).toMatchObject([
    {status: 'VALID'},
    {status: 'WARNING', issues: [{code: 'SIBLING_SHARED_PARENT'}, {code: 'DUPLICATE_NAME_IN_FILE'}]},
    {status: 'ERROR', issues: [{code: 'PHONE_CONFLICT_IN_FILE'}]},
  ])
})

test('a list’s sums are what its user reads there, or are refused', async () => {
  await setMapping(['FULL_NAME', 'GRADE_NAME', 'FIRST_PAYMENT'])
  const sums = {
    ...{'250000': 250_000, '250,50': 250.5, '٢٥٠٬٠٠٠': 250_000, '1 250 000,5': 1_250_000.5},
    ...{'250.000': null, '187.345': null, '1.250.000': null, '0,500': null, '1e3': null, '-50': null},
  }
  const rows = Object.keys(sums).map((text, index) => `طفل${index} العلي;الصف الأول;${text}`)
  const {id} = await stage(
    await upload('sums.csv', Buffer.from(['أقساط العام', 'الاسم;الصف;الدفعة', ...rows].join('\n'))),
  )
  const {studentImportRowList} = await owner.ask(
    `query ($input: StudentImportRowListInput!) {studentImportRowList(input: $input) {items {
      first_payment_amount issues {code raw_value}}}}`,
    {input: {import_id: id, limit: 500}},
  )
  expect(studentImportRowList.items).toEqual(
    Object.entries(sums).map(([raw_value, first_payment_amount]) => ({
      first_payment_amount,
      issues: first_payment_amount === null ? [{code: 'INVALID_AMOUNT', raw_value}] : [],
    })),
  )
})

test('a workbook becomes students with their parents and classes, and its wrong rows stay out', async () => {
  const [name, grade, section] = ['FULL_NAME', 'GRADE_NAME', 'SECTION_NAME']
  const phones = [
    ['PARENT_PHONE', 'Father'],
    ['PARENT_PHONE', 'Mother'],
  ] as const
  await setMapping([
    name!,
    grade!,
    section!,
    'DATE_OF_BIRTH',
    'GENDER',
    ...phones,
    'ADDRESS',
    ['NOTE', 'الإدارة'],
  ])
  const workbook = readFileSync(join(import.meta.dirname, '../../sample', 'students.xlsx'))
  const {id, total_rows, error_count} = await stage(await upload('students.xlsx', workbook))
  expect(total_rows).toBe(60)
  expect(error_count).toBe(3)
  await expect(approve({id})).rejects.toThrow('IMPORT_HAS_ERRORS')
  expect(await approve({id, confirm_errors: true})).toMatchObject({
    status: 'APPLIED',
    created_count: 57,
    skipped_count: 3,
    failed_count: 0,
  })
  const {studentList} = await owner.ask(
    '{studentList(input: {filter: {search: "زين"}, limit: 1}) {items {user_id date_of_birth section {name}}}}',
  )
  const {parentStudentList} = await owner.ask(
    `query ($id: ID!) {parentStudentList(input: {filter: {student_user_id: $id}}) {items {relationship is_primary}}}`,
    {id: studentList.items[0].user_id},
  )
  expect(parentStudentList.items).toEqual([
    {relationship: 'Father', is_primary: true},
    {relationship: 'Mother', is_primary: false},
  ])
  await expect(approve({id, confirm_errors: true})).rejects.toThrow('CONFLICT')
})

test('a student from a list has each usual fee of the grade, and has paid towards the first', async () => {
  const {gradeList} = await owner.ask('{gradeList(input: {}) {items {id name}}}')
  await owner.ask(
    'mutation ($input: TuitionTemplateCreateInput!) {tuitionTemplateCreate(input: $input) {id}}',
    {
      input: {name: 'الكتب', total_amount: 50, grade_id: gradeList.items[0].id, is_default: true},
    },
  )
  await setMapping(['FULL_NAME', 'GRADE_NAME', 'FIRST_PAYMENT'])
  const csv = `الاسم,الصف,الدفعة\nزمرد الياقوت,${gradeList.items[0].name},10`
  const {id} = await stage(await upload('students.csv', Buffer.from(csv)))
  await approve({id})
  const {tuitionPlanSearch} = await owner.ask(
    '{tuitionPlanSearch(input: {filter: {search: "زمرد"}}) {items {amount_paid}}}',
  )
  const paid = tuitionPlanSearch.items.map(({amount_paid}: {amount_paid: number}) => amount_paid)
  expect(paid.sort()).toEqual([0, 10])
})

test('a large file goes on after its answer', async () => {
  await setMapping(['FIRST_NAME', 'LAST_NAME', 'GRADE_NAME', 'SECTION_NAME', ['PARENT_PHONE', 'Father']])
  const rows = Array.from(
    {length: 800},
    (_, number) => `ط${number},ع${number},الروضة,${number % 30},09${66000000 + number}`,
  )
  const {id} = await stage(await upload('school.csv', Buffer.from(['a,b,c,d,e', ...rows].join('\n'))))
  expect(await approve({id})).toMatchObject({status: 'APPLYING', created_count: null})
  await server.control('moveClock', {seconds: 1})
  const {studentImportGet} = await owner.ask(`query ($id: ID!) {studentImportGet(id: $id) {${figures}}}`, {
    id,
  })
  expect(studentImportGet).toMatchObject({status: 'APPLIED', created_count: 800, failed_count: 0})
})
