import type {School} from '../service/School'
import type {AcademicYear, Section} from '../service/schema.generated'

const gradeNames = [
  'الصف الأول',
  'الصف الثاني',
  'الصف الثالث',
  'الصف الرابع',
  'الصف الخامس',
  'الصف السادس',
  'الصف السابع',
  'الصف الثامن',
  'الصف التاسع',
  'الأول الثانوي',
  'الثاني الثانوي',
  'الثالث الثانوي',
]

const letters = 'أ ب ج د هـ و ز ح ط ي ك ل م ن س ع ف ص ق ر ش ت ث خ ذ ض ظ غ'.split(' ')

/** Twelve grades of two sections, but three in the first, and one in the last: its students cannot change section. */
export function addGrades(school: School, scale: number) {
  for (const [index, name] of gradeNames.entries()) {
    school.Grade.add({name, order: index + 1, default_payment_amount: 2_000_000 + index * 250_000})
  }
  for (const year of school.AcademicYear.all.slice(0, 2)) {
    for (const {id, order} of school.Grade.all) {
      const count = {1: 3, 12: 1}[order] ?? 2
      for (let number = 1; number <= count * scale; number++) addSection(school, year, id, number)
    }
  }
}

function addSection(
  school: School,
  {id: academic_year_id}: AcademicYear,
  grade_id: string,
  order: number,
): Section {
  const name = letters[order - 1] ?? String(order)
  return school.Section.add({name, order, grade_id, academic_year_id, capacity: 30})
}
