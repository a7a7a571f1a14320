import {readFileSync} from 'node:fs'
import {join} from 'node:path'
import {addPost} from '../../sample/addPost'
import type {Call} from '../../service/Call'
import {newestFirst, page} from '../../service/lists'
import type {Rules} from '../../service/Rules'
import {conflict, forbidden, invalid, notFound} from '../../service/refusals'
import type {School} from '../../service/School'
import type {
  StudentImport,
  StudentImportField,
  StudentImportMapping,
  StudentImportRow,
  User,
} from '../../service/schema.generated'
import {usualFeesOf} from '../fees/usualFee'
import {addUser} from '../people/addUser'
import {enrollStudent} from './enrollStudent'
import {readTable, type Table} from './readTable'
import {gradeCalled, headingsAt, sectionCalled, stageStudents} from './stageStudents'

const classList = join(import.meta.dirname, '../../sample', 'students.xlsx')

/** The rows that users see when they choose what each column means. */
const previewRows = 5

/** A larger import goes on after the request was answered. */
const mostAtOnce = 100

interface Staged {
  readonly rows: readonly StudentImportRow[]
  /** The request that approved the import. */
  readonly call?: Call
}

const mappings = new WeakMap<School, StudentImportMapping>()
const staged = new WeakMap<StudentImport, Staged>()

export const rules: Rules = {
  queries: {
    studentImportMappingGet(call) {
      requireHead(call)
      return mappings.get(call.school) ?? null
    },

    studentImportHeaderPreview(call, {file_id}) {
      requireHead(call)
      const table = tableOf(call.school, file_id)
      const first = headingsAt(table)
      return table.slice(first, first + previewRows).map(row => [...row])
    },

    studentImportGet(call, {id}) {
      requireHead(call)
      return call.school.StudentImport.get(id)
    },

    studentImportList(call, {input}) {
      requireHead(call)
      return page(call.school.StudentImport.where({status: input?.status}), input, newestFirst)
    },

    studentImportRowList(call, {input}) {
      requireHead(call)
      const {rows} = stagedOf(call.school.StudentImport.get(input.import_id))
      return page(
        rows.filter(({status}) => !input.status || status === input.status),
        input,
      )
    },
  },

  mutations: {
    studentImportMappingSet(call, {input}) {
      requireHead(call)
      const {school, service} = call
      const column = (one: (typeof input.columns)[number]) => ({
        note_title: null,
        custom_field_id: null,
        ...one,
        id: service.newId('StudentImportColumn'),
      })
      const mapping = {
        id: mappings.get(school)?.id ?? service.newId('StudentImportMapping'),
        school_id: school.settings.id,
        skip_header_row: input.skip_header_row ?? true,
        columns: input.columns.map(column),
      }
      mappings.set(school, mapping)
      return mapping
    },

    studentImportCreate(call, {input: {file_id}}) {
      requireHead(call)
      const {school} = call
      const mapping = mappings.get(school)
      if (!mapping) throw conflict(noMapping)
      if (!school.currentYear) throw conflict(noYear)
      return stage(school, file_id, mapping)
    },

    studentImportApprove(call, {input: {id, confirm_errors}}) {
      requireHead(call)
      const {StudentImport} = call.school
      const one = StudentImport.get(id)
      if (one.status !== 'REVIEW') throw conflict(decided)
      if (one.error_count > 0 && !confirm_errors) throw conflict(hasErrors, 'IMPORT_HAS_ERRORS')
      StudentImport.change(one, {status: 'APPLYING'})
      staged.set(one, {...stagedOf(one), call})
      if (one.total_rows <= mostAtOnce) applyImport(call.school, one)
      return one
    },

    studentImportCancel(call, {id}) {
      requireHead(call)
      const {StudentImport} = call.school
      const one = StudentImport.get(id)
      if (one.status !== 'REVIEW') throw conflict(decided)
      return StudentImport.change(one, {status: 'CANCELLED'})
    },
  },

  /** A class list for next year that waits for approval. */
  sample({full}) {
    const id = 'class-list'
    const mime_type = 'application/vnd.openxmlformats-officedocument.spreadsheetml.sheet'
    full.File.add({id, filename: 'students.xlsx', mime_type})
    full.service.files.writeLater(`${id}.standard`, {
      mimeType: mime_type,
      draw: () => readFileSync(classList),
    })
    const column = (
      target_field: StudentImportField,
      column_index: number,
      note_title: string | null = null,
    ) => ({
      id: full.service.newId('StudentImportColumn'),
      target_field,
      column_index,
      note_title,
      custom_field_id: null,
    })
    const mapping = {
      id: full.service.newId('StudentImportMapping'),
      school_id: full.settings.id,
      skip_header_row: true,
      columns: [
        column('FULL_NAME', 0),
        column('GRADE_NAME', 1),
        column('SECTION_NAME', 2),
        column('DATE_OF_BIRTH', 3),
        column('GENDER', 4),
        column('PARENT_PHONE', 5, 'Father'),
        column('PARENT_PHONE', 6, 'Mother'),
        column('ADDRESS', 7),
        column('NOTE', 8, 'الإدارة'),
      ],
    }
    mappings.set(full, mapping)
    stage(full, id, mapping)
  },

  asTimePasses(school) {
    for (const one of school.StudentImport.where({status: 'APPLYING'})) applyImport(school, one)
  },
}

function requireHead(call: Call) {
  call.requirePermission('STUDENT_CREATE')
  if (call.user.role !== 'GENERAL_SUPERVISOR') throw forbidden()
}

function stagedOf(one: StudentImport): Staged {
  const found = staged.get(one)
  if (!found) throw notFound()
  return found
}

function stage(school: School, file_id: string, mapping: StudentImportMapping): StudentImport {
  const rows = stageStudents(school, tableOf(school, file_id), mapping)
  const count = (status: StudentImportRow['status']) => rows.filter(row => row.status === status).length
  const added = school.StudentImport.add({
    status: 'REVIEW',
    file_id,
    file_name: school.File.get(file_id).filename,
    total_rows: rows.length,
    valid_count: count('VALID'),
    warning_count: count('WARNING'),
    error_count: count('ERROR'),
  })
  staged.set(added, {rows})
  return added
}

function tableOf(school: School, file_id: string): Table {
  const {id} = school.File.get(file_id)
  try {
    return readTable(school.service.files.readWhole(`${id}.standard`))
  } catch {
    throw invalid('file_id', unreadable)
  }
}

/** A student who cannot be added does not stop the others. */
function applyImport(school: School, one: StudentImport & {readonly id: string}) {
  const {call, rows} = stagedOf(one)
  if (!call) return
  const applied = rows.map((row): StudentImportRow => {
    if (row.status === 'ERROR') return {...row, result: 'SKIPPED'}
    try {
      return {...row, result: 'CREATED', created_student_user_id: applyRow(call, row)}
    } catch (error) {
      const issue = {id: call.service.newId('StudentImportIssue'), field: null, raw_value: null}
      const message = error instanceof Error ? error.message : String(error)
      const issues = [...row.issues, {...issue, severity: 'ERROR', code: 'APPLY_FAILED', message} as const]
      return {...row, result: 'FAILED', issues}
    }
  })
  const count = (result: StudentImportRow['result']) => applied.filter(row => row.result === result).length
  staged.set(one, {call, rows: applied})
  school.StudentImport.change(one, {
    status: 'APPLIED',
    created_count: count('CREATED'),
    skipped_count: count('SKIPPED'),
    failed_count: count('FAILED'),
    applied_at: school.service.clock.instant(),
  })
}

function applyRow(call: Call, row: StudentImportRow): string {
  const {school} = call
  const academic_year_id = school.presentYear.id
  const {grade_name, section_name, parent_phone, discount_amount, first_payment_amount} = row
  const grade =
    gradeCalled(school, grade_name) ??
    (grade_name ? school.Grade.add({name: grade_name, order: school.Grade.size + 1}) : undefined)
  const section =
    grade && section_name
      ? (sectionCalled(school, grade.id, section_name) ??
        school.Section.add({
          name: section_name,
          grade_id: grade.id,
          academic_year_id,
          order: school.Section.count({grade_id: grade.id, academic_year_id}) + 1,
        }))
      : undefined
  const parents = parent_phone
    ? [
        {
          phone: parent_phone,
          relationship: row.parent_relationship,
          is_primary: row.parent_is_primary,
        },
        ...(row.extra_parents ?? []),
      ]
    : []
  const {student} = enrollStudent(call, {
    first_name: row.first_name!,
    last_name: row.last_name!,
    grade_id: grade?.id ?? null,
    section_id: section?.id ?? null,
    student_number: row.student_number,
    date_of_birth: row.date_of_birth,
    enrollment_date: row.enrollment_date,
    gender: row.gender,
    nationality: row.nationality,
    blood_type: row.blood_type,
    medical_notes: row.medical_notes,
    address: row.address,
    building: row.building,
    father_first_name: row.father_first_name,
    mother_first_name: row.mother_first_name,
    mother_last_name: row.mother_last_name,
    custom_fields: (row.custom_fields ?? []).map(({field_id, value}) => ({field_id: field_id!, value})),
    tuition_selections: usualFeesOf(school, grade?.id).map(({id}, index) => ({
      template_id: id,
      ...(index === 0 && {discount_amount, first_payment_amount}),
    })),
    parents: parents.map(({phone, relationship, is_primary}) => ({
      ...parentWith(call, phone, nameOfParent(row, relationship)),
      relationship,
      is_primary,
    })),
  })
  for (const {title, body} of row.notes) {
    addPost(school, {
      type: 'NOTES_SKILLS',
      title: title ?? '',
      body,
      target_scope: 'STUDENT',
      target_student_user_id: student.user_id,
      sender_user_id: call.user.id,
      sent_at: school.service.clock.instant(),
    })
  }
  return student.user_id
}

/** Staff whose child comes to the school become parents as well, with the same account. */
function parentWith({school, service}: Call, phone: string, name: Pick<User, 'first_name' | 'last_name'>) {
  const account = service.accounts.withPhone(phone)
  if (!account) return {...name, phone}
  const known = school.User.where({role: 'PARENT'}).find(({auth}) => auth === account)
  return {parent_user_id: (known ?? addUser(school, {role: 'PARENT', ...name}, account)).id}
}

/** The file has names of the father and the mother only. */
function nameOfParent(row: StudentImportRow, relationship: string | null) {
  const {first_name, last_name, father_first_name, mother_first_name, mother_last_name} = row
  if (relationship === 'Father' && father_first_name) return {first_name: father_first_name, last_name}
  if (relationship === 'Mother' && mother_first_name)
    return {first_name: mother_first_name, last_name: mother_last_name}
  return {first_name: `ولي أمر ${first_name}`, last_name}
}

const noMapping = {ar: 'اختر أولاً ما يعنيه كل عمود', en: 'First choose what each column stands for'}
const noYear = {ar: 'ليس في المدرسة عام دراسي حالي', en: 'The school has no current academic year'}
const unreadable = {ar: 'تعذّرت قراءة هذا الملف', en: 'This file could not be read'}
const hasErrors = {ar: 'في الملف أسطر فيها أخطاء', en: 'Some rows have errors'}
const decided = {ar: 'انتهى هذا الاستيراد من قبل', en: 'This import has been dealt with already'}
