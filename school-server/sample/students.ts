import {enrollInSection} from '../rules/academic/classes'
import {addUser} from '../rules/people/addUser'
import {addDays} from '../service/Clock'
import {quarters} from '../service/city'
import {by} from '../service/lists'
import type {School} from '../service/School'
import type {Section, StudentProfile, User} from '../service/schema.generated'
import {familyName, firstName} from './names'
import {addAccount, anyGender} from './people'
import type {Random} from './Random'

interface Family {
  readonly name: string
  readonly father: User
  readonly mother: User
  readonly address: string
  readonly latitude: number
  readonly longitude: number
}

const bloodTypes = ['A+', 'A-', 'B+', 'B-', 'AB+', 'O+', 'O-']

/** Fills each section, with brothers and sisters among the students. Some sections are full, one has no capacity. */
export function addStudents(school: School, random: Random, demoParent: User) {
  const demoFamily = {...addFamily(school, random), name: demoParent.last_name!, father: demoParent}
  const families: Family[] = []
  const nextFamily = () => {
    if (families.length > 0 && random.chance(0.3)) return random.pick(families)
    const family = addFamily(school, random)
    families.push(family)
    return family
  }

  const sections = school.Section.where({academic_year_id: school.currentYear!.id})
  for (const [index, section] of sections.entries()) {
    const count = random.between(22, 28)
    for (let number = 0; number < count; number++) {
      const isDemoChild = number === 0 && (index === 0 || index === 5)
      const student = addStudent(school, random, isDemoChild ? demoFamily : nextFamily(), section)
      enrollLastYear(school, student, section)
    }
    school.Section.change(section, {capacity: index % 5 === 1 ? count : 30})
  }
  school.Section.change(sections[4]!, {capacity: null})
}

function addFamily(school: School, random: Random): Family {
  const name = familyName(random)
  const parent = {role: 'PARENT'} as const
  const quarter = random.pick(quarters)
  const father = {...parent, first_name: firstName(random, 'MALE'), last_name: name}
  const account = addAccount(school, random)
  const mother = {...parent, first_name: firstName(random, 'FEMALE'), last_name: familyName(random)}
  const isMotherKnown = school.service.accounts.count % 50 > 0
  return {
    name,
    father: addUser(school, father, account),
    mother: addUser(school, isMotherKnown ? mother : parent),
    address: `دمشق، ${quarter.name}`,
    latitude: quarter.latitude + random.next() / 100,
    longitude: quarter.longitude + random.next() / 100,
  }
}

/** The children of a kindergarten that uses the service for its buses only, and so keeps no sections. */
export function addBusChildren(school: School, random: Random) {
  for (let number = 0; number < 60; number++) addStudent(school, random, addFamily(school, random))
}

function addStudent(school: School, random: Random, family: Family, section?: Section): StudentProfile {
  const gender = anyGender(random)
  const {father, mother, address, latitude, longitude} = family
  const user = addUser(school, {
    role: 'STUDENT',
    first_name: firstName(random, gender),
    last_name: family.name,
  })
  const age = (section?.grade.order ?? 0) + 5
  const hasHome = random.chance(0.9)
  const number = school.StudentProfile.size + 1
  const student = school.StudentProfile.add({
    user_id: user.id,
    student_number: String(10_000 + number),
    date_of_birth: addDays(school.today, -365 * age - random.below(365)),
    gender,
    blood_type: random.chance(0.8) ? random.pick(bloodTypes) : null,
    nationality: 'سوري',
    address,
    father_first_name: father.first_name,
    mother_first_name: mother.first_name,
    mother_last_name: mother.last_name,
    enrollment_date: number % 50 === 0 ? school.today : school.currentYear!.start_date,
    is_active: true,
    home_latitude: hasHome ? latitude : null,
    home_longitude: hasHome ? longitude : null,
  })
  const link = {student_user_id: user.id}
  school.ParentStudent.add({...link, parent_user_id: father.id, relationship: 'Father', is_primary: true})
  school.ParentStudent.add({...link, parent_user_id: mother.id, relationship: 'Mother'})
  if (section) enrollInSection(school, user.id, section)
  return student
}

/** The students of last year's highest grade, who have left since. They are there again where the school goes back. */
export function addGraduates(school: School, random: Random) {
  const highest = school.Grade.all.toSorted(by('order')).at(-1)!
  const academic_year_id = school.AcademicYear.all[0]!.id
  for (const section of school.Section.where({grade_id: highest.id, academic_year_id})) {
    for (let number = 0; number < 24; number++) {
      const student = addStudent(school, random, addFamily(school, random), section)
      school.StudentProfile.change(student, {is_active: false})
    }
  }
}

/** Last year the student, unless new here, was in the grade below, where possible in the section of the same name. */
function enrollLastYear(school: School, student: StudentProfile, {grade, name}: Section) {
  const lastYear = school.AcademicYear.all[0]!
  const below = school.Grade.all.find(({order}) => order === grade.order - 1)
  if (!below || student.enrollment_date === school.today) return
  const sections = school.Section.where({grade_id: below.id, academic_year_id: lastYear.id})
  enrollInSection(school, student.user_id, sections.find(section => section.name === name) ?? sections[0]!)
}
