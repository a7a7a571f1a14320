import type {Call} from '../../service/Call'
import {newestFirst, page} from '../../service/lists'
import type {Rules} from '../../service/Rules'
import {filled, invalid, notFound} from '../../service/refusals'
import type {School} from '../../service/School'
import type {StudentRoster} from '../../service/schema.generated'
import {membersOf, type Student} from '../academic/classes'
import {requireOffice, studentScopeOf} from '../people/scope'

export const rules: Rules = {
  computed: {
    StudentRoster: {
      checked_count: (roster, school) =>
        membersOf(school, roster).filter(student => isChecked(roster, student, school)).length,
    },
  },

  queries: {
    studentRosterList(call, {input}) {
      requireOffice(call)
      const rosters = call.school.StudentRoster.where(input?.filter)
      return page(
        rosters.filter(roster => mayOpen(call, roster)),
        input,
        newestFirst,
      )
    },

    studentRosterGet(call, {id}) {
      requireOffice(call)
      return checklistOf(call, rosterFor(call, id))
    },
  },

  mutations: {
    studentRosterCreate(call, {input}) {
      requireOffice(call)
      const {school, user} = call
      const {scope} = input
      const grade = scope === 'GRADE' ? school.Grade.find(input.grade_id) : undefined
      const section = scope === 'SECTION' ? school.Section.find(input.section_id) : undefined
      if (scope === 'GRADE' && !grade)
        throw invalid('grade_id', {ar: 'يرجى اختيار الصف', en: 'Please choose a grade'})
      if (scope === 'SECTION' && !section)
        throw invalid('section_id', {ar: 'يرجى اختيار الشعبة', en: 'Please choose a section'})
      const values = {
        scope,
        name: filled('name', input.name),
        grade_id: grade?.id ?? null,
        section_id: section?.id ?? null,
        academic_year_id: school.presentYear.id,
        created_by_user_id: user.id,
      }
      if (!mayOpen(call, values)) throw notFound()
      return school.StudentRoster.add(values)
    },

    studentRosterUpdate(call, {input}) {
      requireOffice(call)
      const roster = rosterFor(call, input.id)
      return call.school.StudentRoster.change(roster, {...input, name: filled('name', input.name)})
    },

    studentRosterDelete(call, {id}) {
      requireOffice(call)
      const {school} = call
      const roster = rosterFor(call, id)
      for (const student of school.StudentProfile.all) {
        const row = school.StudentRosterRow.find(rowId(roster, student.user_id))
        if (row) school.StudentRosterRow.remove(row)
      }
      school.StudentRoster.remove(roster)
      return true
    },

    studentRosterEntriesSet(call, {input}) {
      requireOffice(call)
      const {school} = call
      const roster = rosterFor(call, input.roster_id)
      const members = new Set(seenMembersOf(call, roster).map(({user_id}) => user_id))
      // Skips students who have left the class meanwhile, and saves the ticks of the others.
      for (const {student_user_id, checked} of input.entries) {
        if (members.has(student_user_id)) check(school, roster, student_user_id, checked)
      }
      return checklistOf(call, roster)
    },
  },

  sample({full}, random) {
    const academic_year_id = full.currentYear!.id
    const [grade] = full.Grade.all
    const {section_id} = full.StudentProfile.all.at(-1)!
    const rosters = [
      {name: 'موافقات رحلة المتحف', scope: 'ALL'},
      {name: 'تسليم الكتب المدرسية', scope: 'GRADE', grade_id: grade!.id},
      {name: 'صور البطاقات الشخصية', scope: 'SECTION', section_id},
    ] as const
    for (const values of rosters) {
      const roster = full.StudentRoster.add({...values, academic_year_id})
      for (const {user_id} of membersOf(full, roster)) {
        if (random.below(3) > 0) check(full, roster, user_id, true)
      }
    }
  },
}

type Place = Pick<StudentRoster, 'grade_id' | 'section_id' | 'academic_year_id'>

const seenMembersOf = (call: Call, roster: Place) =>
  membersOf(call.school, roster).filter(studentScopeOf(call))

/** Everybody may open a list of the whole school, and sees only their own students on it. */
function mayOpen(call: Call, {grade_id, section_id}: Place): boolean {
  const section = call.school.Section.find(section_id)
  return (
    (!grade_id && !section_id) || studentScopeOf(call)({grade_id: section?.grade_id ?? grade_id, section_id})
  )
}

function rosterFor(call: Call, id: string) {
  const roster = call.school.StudentRoster.get(id)
  if (!mayOpen(call, roster)) throw notFound()
  return roster
}

const rowId = ({id}: Pick<StudentRoster, 'id'>, student_user_id: string) => `${id}:${student_user_id}`

const isChecked = (roster: StudentRoster, {user_id}: Student, {StudentRosterRow}: School) =>
  StudentRosterRow.find(rowId(roster, user_id))?.checked === true

function check({StudentRosterRow}: School, roster: StudentRoster, student_user_id: string, checked: boolean) {
  const id = rowId(roster, student_user_id)
  const row = StudentRosterRow.find(id)
  if (row) StudentRosterRow.change(row, {checked})
  else StudentRosterRow.add({id, student_user_id, checked})
}

function checklistOf(call: Call, roster: StudentRoster) {
  const {school} = call
  const rows = seenMembersOf(call, roster).map(student => ({
    student_user_id: student.user_id,
    grade_id: student.grade_id,
    section_id: student.section_id,
    checked: isChecked(roster, student, school),
    student: school.User.get(student.user_id),
  }))
  return {roster, rows, checked_count: rows.filter(({checked}) => checked).length, total: rows.length}
}
