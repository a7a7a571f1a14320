import type {School} from '../../service/School'
import type {
  StudentImportColumn,
  StudentImportField,
  StudentImportIssue,
  StudentImportIssueCode,
  StudentImportMapping,
  StudentImportParent,
  StudentImportRow,
  User,
} from '../../service/schema.generated'
import {normalPhone, searchKey, westernDigits} from '../../service/text'
import {usualFeesOf} from '../fees/usualFee'
import {fullNameOf} from '../people/fullNameOf'
import type {Table} from './readTable'

type Writable<T> = {-readonly [Field in keyof T]: T[Field]}

/** Names, numbers and parents that the school or earlier rows have already. */
interface Known {
  readonly names: Set<string>
  readonly numbers: Set<string>
  readonly numbersInFile: Set<string>
  /** Grades and sections that an earlier row will create. */
  readonly places: Set<string>
  /** By a student's name: the phones of the parents in earlier rows with that name, each with the father's name. */
  readonly parentsByName: Map<string, readonly string[]>
  /** By phone: the father's name in earlier rows. */
  readonly parentsInFile: Map<string, string>
}

/** Reads a table as students, each with its errors and warnings. Nothing is added to the school yet. */
export function stageStudents(
  school: School,
  table: Table,
  {columns, skip_header_row}: Pick<StudentImportMapping, 'columns' | 'skip_header_row'>,
): readonly StudentImportRow[] {
  const known: Known = {
    names: new Set(school.StudentProfile.all.map(({user}) => searchKey(fullNameOf(user)))),
    numbers: new Set(school.StudentProfile.all.flatMap(({student_number}) => student_number ?? [])),
    numbersInFile: new Set(),
    places: new Set(),
    parentsByName: new Map(),
    parentsInFile: new Map(),
  }
  const first = skip_header_row ? headingsAt(table) + 1 : 0
  return table.flatMap((cells, index) => {
    if (index < first || !cells.some(cell => cell.trim())) return []
    return new RowReader(school, known, columns, cells, index + 1).read()
  })
}

/** Finds the headings. A title above them has at most half as many cells as the usual row. */
export function headingsAt(table: Table): number {
  const counts = table.map(row => row.filter(cell => cell.trim()).length)
  const filled = counts.filter(Boolean).sort((one, other) => one - other)
  const usual = filled[filled.length >> 1]!
  return counts.findIndex(count => count * 2 > usual)
}

class RowReader {
  readonly #issues: StudentImportIssue[] = []

  constructor(
    private readonly school: School,
    private readonly known: Known,
    private readonly columns: readonly StudentImportColumn[],
    private readonly cells: readonly string[],
    private readonly number: number,
  ) {}

  read(): StudentImportRow {
    const names = this.#names()
    const parents = this.#parents(names)
    this.#checkDouble(names, parents)
    const [first, ...others] = parents
    const placement = this.#placement()
    const row: Writable<StudentImportRow> = {
      id: this.school.service.newId('StudentImportRow'),
      row_number: this.number,
      status: 'VALID',
      result: null,
      ...names,
      ...placement,
      student_number: this.#studentNumber(),
      date_of_birth: this.#day('DATE_OF_BIRTH'),
      enrollment_date: this.#day('ENROLLMENT_DATE'),
      gender: this.#gender(),
      nationality: this.#text('NATIONALITY'),
      blood_type: this.#text('BLOOD_TYPE')?.toUpperCase() ?? null,
      medical_notes: this.#text('MEDICAL_NOTES'),
      bus_name: this.#text('BUS_NAME'),
      trip_name: this.#text('TRIP_NAME'),
      address: this.#text('ADDRESS'),
      building: this.#text('BUILDING'),
      ...this.#amounts(placement.grade_name),
      parent_name: first?.name ?? null,
      parent_phone: first?.phone ?? null,
      parent_relationship: first?.relationship ?? null,
      parent_is_primary: first?.is_primary ?? false,
      existing_parent_user_id: first?.existing_parent_user_id ?? null,
      extra_parents: others,
      created_student_user_id: null,
      notes: this.#all('NOTE').map(({column, value}) => ({
        id: this.school.service.newId('StudentImportNote'),
        title: column.note_title,
        body: value,
      })),
      custom_fields: this.#customValues(),
      issues: this.#issues,
    }
    this.#checkBus(row)
    if (this.#issues.length > 0) row.status = 'WARNING'
    if (this.#issues.some(({severity}) => severity === 'ERROR')) row.status = 'ERROR'
    return row
  }

  #say(
    severity: StudentImportIssue['severity'],
    code: StudentImportIssueCode,
    field?: StudentImportField,
    raw_value?: string | null,
  ) {
    const id = this.school.service.newId('StudentImportIssue')
    this.#issues.push({id, severity, code, field: field ?? null, message: '', raw_value: raw_value ?? null})
  }

  #all(field: StudentImportField) {
    return this.columns.flatMap(column => {
      const value = this.cells[column.column_index]?.replace(/\s+/g, ' ').trim()
      return column.target_field === field && value ? {column, value} : []
    })
  }

  #text = (field: StudentImportField): string | null => this.#all(field)[0]?.value ?? null

  #names() {
    const father = this.#text('FATHER_NAME')
    const full = nameParts(this.#text('FULL_NAME'), father)
    const mother = nameParts(this.#text('MOTHER_FULL_NAME'))
    const first_name = this.#text('FIRST_NAME') ?? full.first
    const last_name = this.#text('LAST_NAME') ?? full.last
    const name = [first_name, last_name].filter(Boolean).join(' ')
    // A total below the list begins with a number: "302 طالب".
    if (!first_name || /^\p{Nd}/u.test(first_name)) this.#say('ERROR', 'MISSING_NAME', 'FULL_NAME', name)
    else if (!last_name) this.#say('ERROR', 'NAME_SINGLE_TOKEN', 'FULL_NAME', name)
    const family = ` ${last_name}`
    return {
      first_name,
      last_name,
      father_first_name: (father?.endsWith(family) ? father.slice(0, -family.length) : father) ?? full.middle,
      mother_first_name: this.#text('MOTHER_FIRST_NAME') ?? mother.first,
      mother_last_name: this.#text('MOTHER_LAST_NAME') ?? mother.last,
    }
  }

  /** Two students may have one name, but hardly with the same parents. */
  #checkDouble(
    student: Pick<StudentImportRow, 'first_name' | 'last_name' | 'father_first_name'>,
    parents: readonly StudentImportParent[],
  ) {
    if (!student.first_name || !student.last_name) return
    const {names, parentsByName} = this.known
    const name = fullNameOf(student)
    const key = searchKey(name)
    const before = parentsByName.get(key)
    // Brothers may be "محمد علي سامر الخطيب" and "محمد نور سامر الخطيب".
    const own = parents.map(({phone}) => phone + keyOf(student.father_first_name ?? ''))
    const isSame = own.some(parent => before?.includes(parent))
    if (before) this.#say(isSame ? 'ERROR' : 'WARNING', 'DUPLICATE_NAME_IN_FILE', 'FULL_NAME', name)
    if (names.has(key)) this.#say('WARNING', 'DUPLICATE_NAME_IN_SCHOOL', 'FULL_NAME', name)
    parentsByName.set(key, [...(before ?? []), ...own])
  }

  #studentNumber(): string | null {
    const number = this.#text('STUDENT_NUMBER')
    if (!number || this.school.settings.student_number_auto) return null
    const written = westernDigits(number)
    const {numbers, numbersInFile} = this.known
    if (numbersInFile.has(written))
      this.#say('ERROR', 'DUPLICATE_STUDENT_NUMBER_IN_FILE', 'STUDENT_NUMBER', number)
    else if (numbers.has(written)) this.#say('ERROR', 'DUPLICATE_STUDENT_NUMBER', 'STUDENT_NUMBER', number)
    numbersInFile.add(written)
    return written
  }

  #day(field: 'DATE_OF_BIRTH' | 'ENROLLMENT_DATE'): string | null {
    const text = this.#text(field)
    const day = text && dayIn(text)
    if (text && !day) this.#say('WARNING', 'INVALID_DATE', field, text)
    return day || null
  }

  #gender() {
    const text = this.#text('GENDER')
    const gender = text && genders[searchKey(text)]
    if (text && !gender) this.#say('WARNING', 'INVALID_GENDER', 'GENDER', text)
    return gender || null
  }

  /** A grade or section that the school does not have yet is created with its first student. */
  #placement() {
    const {school} = this
    const [grade_name, section_name] = [this.#text('GRADE_NAME'), this.#text('SECTION_NAME')]
    if (section_name && !grade_name) this.#say('ERROR', 'SECTION_WITHOUT_GRADE', 'SECTION_NAME', section_name)
    const grade = gradeCalled(school, grade_name)
    const isNew = (...place: readonly string[]) => {
      const key = place.map(searchKey).join('/')
      if (this.known.places.has(key)) return false
      this.known.places.add(key)
      return true
    }
    if (grade_name && !grade && isNew(grade_name)) {
      this.#say('WARNING', 'GRADE_WILL_CREATE', 'GRADE_NAME', grade_name)
      this.#say('WARNING', 'TUITION_NOT_CONFIGURED', 'GRADE_NAME', grade_name)
    }
    if (
      grade_name &&
      section_name &&
      !sectionCalled(school, grade?.id, section_name) &&
      isNew(grade_name, section_name)
    )
      this.#say('WARNING', 'SECTION_WILL_CREATE', 'SECTION_NAME', section_name)
    return {grade_name: grade?.name ?? grade_name, section_name}
  }

  /** Both amounts must fit the grade's usual fee. */
  #amounts(grade_name: string | null) {
    const amount = (field: 'DISCOUNT' | 'FIRST_PAYMENT') => {
      const text = this.#text(field)
      const number = text ? sumIn(text) : null
      if (number !== undefined) return number
      this.#say('ERROR', 'INVALID_AMOUNT', field, text)
      return null
    }
    const [discount_amount, first_payment_amount] = [amount('DISCOUNT'), amount('FIRST_PAYMENT')]
    if (discount_amount || first_payment_amount) {
      const [fee] = usualFeesOf(this.school, gradeCalled(this.school, grade_name)?.id)
      const total = fee?.total_amount ?? 0
      if (!fee) this.#say('ERROR', 'TUITION_NOT_CONFIGURED', 'FIRST_PAYMENT')
      else if ((discount_amount ?? 0) > total)
        this.#say('ERROR', 'DISCOUNT_EXCEEDS_AMOUNT', 'DISCOUNT', this.#text('DISCOUNT'))
      else if ((first_payment_amount ?? 0) > total - (discount_amount ?? 0))
        this.#say('ERROR', 'FIRST_PAYMENT_EXCEEDS_AMOUNT', 'FIRST_PAYMENT', this.#text('FIRST_PAYMENT'))
    }
    return {discount_amount, first_payment_amount}
  }

  /** One parent for each phone number, the main contact first. */
  #parents({last_name, father_first_name}: Pick<StudentImportRow, 'last_name' | 'father_first_name'>) {
    const main = this.#all('MAIN_CONTACT_PHONE').map(({value}) => phoneIn(value))[0]
    const found = new Map<string, StudentImportParent>()
    for (const {column, value} of [...this.#all('PARENT_PHONE'), ...this.#all('MAIN_CONTACT_PHONE')]) {
      const phone = phoneIn(value)
      if (!phone) this.#say('ERROR', 'INVALID_PHONE', column.target_field, value)
      if (!phone || found.has(phone)) continue
      const relationship = column.target_field === 'PARENT_PHONE' ? column.note_title : null
      // A second name of the student's may stand before the father's: "محمد علي سامر الخطيب".
      const father = relationship === 'Father' && wordsOf(father_first_name).at(-1)
      const existing = this.#knownParent(phone, father ? keyOf(father + last_name) : '', value)
      found.set(phone, {
        phone,
        name: null,
        relationship,
        is_primary: phone === main,
        existing_parent_user_id: existing?.id ?? null,
      })
    }
    const parents = [...found.values()].sort(
      (one, other) => Number(other.is_primary) - Number(one.is_primary),
    )
    return parents.map((parent, index) => ({...parent, is_primary: index === 0}))
  }

  #knownParent(phone: string, fathersName: string, value: string): User | undefined {
    const {school, known} = this
    const before = known.parentsInFile.get(phone)
    if (before && fathersName && before !== fathersName)
      this.#say('ERROR', 'PHONE_CONFLICT_IN_FILE', 'PARENT_PHONE', value)
    else if (before !== undefined) this.#say('WARNING', 'SIBLING_SHARED_PARENT', 'PARENT_PHONE', value)
    known.parentsInFile.set(phone, before || fathersName)
    const account = school.service.accounts.withPhone(phone)
    if (!account) return undefined
    const users = school.User.all.filter(({auth}) => auth === account)
    const parent = users.find(({role}) => role === 'PARENT')
    if (account.deactivated_at) this.#say('ERROR', 'PARENT_DEACTIVATED', 'PARENT_PHONE', value)
    else if (parent) this.#say('WARNING', 'PARENT_EXISTS_WILL_LINK', 'PARENT_PHONE', value)
    else if (users.length > 0) this.#say('WARNING', 'PARENT_ACCOUNT_WILL_JOIN', 'PARENT_PHONE', value)
    return parent
  }

  #customValues() {
    return this.#all('CUSTOM_FIELD').flatMap(({column, value}) => {
      const field = this.school.StudentCustomField.find(column.custom_field_id)
      if (!field?.is_active) {
        this.#say('WARNING', 'CUSTOM_FIELD_GONE', 'CUSTOM_FIELD', value)
        return []
      }
      const {id: field_id, name, field_type} = field
      const reader = customReaders[field_type] ?? ((text: string) => text)
      const read = reader(value)
      if (read) return {field_id, name, field_type, value: read}
      this.#say('WARNING', 'CUSTOM_FIELD_VALUE_INVALID', 'CUSTOM_FIELD', value)
      return []
    })
  }

  /** An import creates grades and sections, but no buses and trips. */
  #checkBus({bus_name, trip_name}: StudentImportRow) {
    const {Bus, BusTripTemplate} = this.school
    const isCalled = (name: string) => (one: {readonly name: string | null}) =>
      searchKey(one.name ?? '') === searchKey(name)
    const trip = trip_name ? BusTripTemplate.all.find(isCalled(trip_name)) : undefined
    const bus = bus_name ? Bus.all.find(isCalled(bus_name)) : undefined
    if (bus_name && !trip_name) this.#say('WARNING', 'BUS_WITHOUT_TRIP', 'BUS_NAME', bus_name)
    else if (bus_name && !bus) this.#say('WARNING', 'UNKNOWN_BUS', 'BUS_NAME', bus_name)
    if (trip_name && !trip) this.#say('WARNING', 'UNKNOWN_TRIP', 'TRIP_NAME', trip_name)
    else if (trip && bus && trip.bus_id !== bus.id)
      this.#say('ERROR', 'TRIP_BUS_CONFLICT', 'TRIP_NAME', trip_name)
  }
}

export const gradeCalled = ({Grade}: School, name: string | null) =>
  name ? Grade.all.find(grade => searchKey(grade.name) === searchKey(name)) : undefined

export const sectionCalled = ({Section, currentYear}: School, grade_id: string | undefined, name: string) =>
  grade_id
    ? Section.where({grade_id, academic_year_id: currentYear?.id}).find(
        section => searchKey(section.name) === searchKey(name),
      )
    : undefined

const genders: Readonly<Record<string, 'FEMALE' | 'MALE'>> = {
  ذكر: 'MALE',
  male: 'MALE',
  m: 'MALE',
  انثي: 'FEMALE',
  female: 'FEMALE',
  f: 'FEMALE',
}

/** "عبد الرحمن", "نور الدين" and "الأحمد 2" are one word each. */
const wordsOf = (name: string | null) =>
  name
    ?.replace(/(?<=(?:^|\s)(?:عبد|أبو|ابو|أم|آل)) | (?=(?:الدين|الله)(?:\s|$)|[(\p{Nd}])/gu, '\u00a0')
    .split(' ') ?? []

/** Some write "عبد الرحمن" in one word. */
const keyOf = (name: string) => searchKey(name).replaceAll(' ', '')

/**
 * Splits "ليلى سامر الأحمد" into the student's own name, the father's and the family's. If the father's name is known,
 * all before it is the student's own, and all behind it the family's: "فاطمة الزهراء سامر حاج علي".
 */
function nameParts(name: string | null, father: string | null = null) {
  const words = wordsOf(name)
  const keys = words.slice(0, -1).map(keyOf)
  // The father's column may say "المرحوم سامر" or "سامر الخطيب".
  const places = wordsOf(father)
    .map(word => keys.indexOf(keyOf(word), 1))
    .filter(place => place > 0)
  const family = places.length > 0 ? Math.max(...places) + 1 : words.length - 1
  const own = places[0] ?? Math.max(1, father ? family : 1)
  const text = (from: number, to?: number) =>
    words.slice(from, to).join(' ').replaceAll('\u00a0', ' ') || null
  return {first: text(0, own), middle: text(own, family), last: words.length > 1 ? text(family) : null}
}

/** Excel drops the zero with which a number begins. */
function phoneIn(text: string): string | undefined {
  const phone = normalPhone(text).replace(/^(963)?(?=9\d{8}$)/, '0')
  return /^09\d{8}$/.test(phone) ? phone : undefined
}

/** The day comes first where the year comes last. */
function dayIn(text: string): string | undefined {
  const [first, second, third] = westernDigits(text).split(/[-/.]/)
  const parts =
    first?.length === 4 ? [first, second, third?.slice(0, 2)] : [third?.slice(0, 4), second, first]
  const day = parts.map(part => part?.trim().padStart(2, '0')).join('-')
  const date = new Date(day)
  return /^\d{4}-\d\d-\d\d$/.test(day) && !Number.isNaN(date.getTime()) && date.toISOString().startsWith(day)
    ? day
    : undefined
}

/** Whole, or with tenths or hundredths; one and the same mark may stand between thousands. */
const sum = /^(?:\d+|[1-9]\d{0,2}([,٬ ])\d{3}(?:\1\d{3})*(?!.*\1))(?:[.,]\d\d?)?$/

/** A sum of money. "250.000" and "0,500" are refused: they can be read in two ways. */
function sumIn(text: string): number | undefined {
  const plain = westernDigits(text)
    .replace(/\p{Cf}/gu, '')
    .replaceAll('،', ',')
    .replace('٫', '.')
  return sum.test(plain) ? Number(plain.replace(/[,٬ ](?=\d{3})/g, '').replace(',', '.')) : undefined
}

const timeIn = (text: string) => /^([01]?\d|2[0-3]):[0-5]\d/.exec(westernDigits(text))?.[0].padStart(5, '0')

const customReaders: Readonly<Record<string, (text: string) => string | undefined>> = {
  DATE: dayIn,
  TIME: timeIn,
  DATETIME(text) {
    const [day = '', time = '00:00'] = text.split(/[T ]/)
    const [readDay, readTime] = [dayIn(day), timeIn(time)]
    return readDay && readTime && `${readDay}T${readTime}`
  },
}
