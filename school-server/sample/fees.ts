import {addPayment, addPlan, addPlanOfType} from '../rules/fees/addPlan'
import {scheduleOf, standingOf} from '../rules/fees/installments'
import {less} from '../rules/fees/money'
import {addDays} from '../service/Clock'
import type {School} from '../service/School'
import type {
  AcademicYear,
  Grade,
  PaymentMethod,
  TuitionPlan,
  TuitionTemplate,
  User,
} from '../service/schema.generated'
import {Random} from './Random'

/** The days count from the first day of the year. */
const quarters = [
  {day: 10, note: 'عند التسجيل'},
  {day: 75, note: null},
  {day: 140, note: null},
  {day: 205, note: 'قبل الامتحانات النهائية'},
]

const methods: readonly PaymentMethod[] = ['CASH', 'CASH', 'CASH', 'BANK_TRANSFER', 'CHECK', 'ONLINE']

/**
 * A fee for each grade, and some others. This year families pay at once, by the quarter, late or not at all; of last
 * year a few debts are left.
 */
export function addFees(school: School, random: Random) {
  const [lastYear, year] = school.AcademicYear.all as [AcademicYear, AcademicYear]
  const cashiers = school.User.where({role: 'GENERAL_SUPERVISOR'})
  const ofSchool = {academic_year_id: year.id, is_active: true}
  const uniform = school.TuitionTemplate.add({...ofSchool, name: 'اللباس المدرسي', total_amount: 350_000})
  school.TuitionTemplate.add({...ofSchool, name: 'نادي الروبوت', total_amount: 600_000})
  school.TuitionTemplate.add({...ofSchool, name: 'مخيم الصيف', total_amount: 450_000, is_active: false})

  const families = new Map<string, number>()
  for (const grade of school.Grade.all) {
    const total = grade.default_payment_amount!
    const type = addGradeFee(school, grade, year, total)
    addGradeFee(school, grade, lastYear, total - 200_000)
    for (const {user_id, user} of school.StudentProfile.where({grade_id: grade.id})) {
      const pay = (plan: TuitionPlan, habit: Habit) => payAs(school, plan, habit, random, cashiers)
      const [father] = school.ParentStudent.where({student_user_id: user_id})
      const brothers = families.get(father!.parent_user_id) ?? 0
      families.set(father!.parent_user_id, brothers + 1)
      const thisYear = {student_user_id: user_id, academic_year_id: year.id}
      if (random.chance(0.04)) continue
      if (random.chance(0.02)) {
        const terms = {...thisYear, total_amount: 1_200_000, notes: `اتفاق خاص مع عائلة ${user.last_name}`}
        const halves = [20, 160].map(day => ({due_date: addDays(year.start_date, day), amount: 600_000}))
        const plan = addPlan(school, terms, halves)
        for (const enrollment of school.StudentEnroll.where({...thisYear, mode: 'GRADE'}))
          school.StudentEnroll.change(enrollment, {tuition_plan_id: plan.id})
        pay(plan, 'by the quarter')
        continue
      }
      const plan = addPlanOfType(school, type, thisYear, termsFor(type, brothers, random))
      if (random.chance(0.03)) postpone(school, plan)
      pay(plan, random.pick(habits))
      if (random.chance(0.12)) pay(addPlanOfType(school, uniform, thisYear), 'at once')
    }
  }
  const lastEnrollments = school.StudentEnroll.where({academic_year_id: lastYear.id, mode: 'GRADE'})
  for (const {student_user_id, grade_id, academic_year_id} of lastEnrollments) {
    const [type] = school.TuitionTemplate.where({academic_year_id, grade_id})
    const plan = addPlanOfType(school, type!, {student_user_id, academic_year_id})
    payAs(school, plan, random.chance(0.96) ? 'at once' : 'late', random, cashiers)
  }
}

/** Bus riders pay in two halves. */
export function addBusFees(school: School) {
  const random = new Random(3)
  const cashiers = school.User.where({role: 'GENERAL_SUPERVISOR'})
  const year = school.currentYear!
  const template = school.TuitionTemplate.add({
    ...{academic_year_id: year.id, is_active: true, name: 'قسط الحافلة', is_bus: true, total_amount: 900_000},
    installments: [10, 140].map(day => ({
      due_date: addDays(year.start_date, day),
      amount: 450_000,
      note: null,
    })),
  })
  for (const {student_user_id, academic_year_id} of school.StudentEnroll.where({mode: 'BUS'})) {
    const plan = addPlanOfType(school, template, {student_user_id, academic_year_id})
    payAs(school, plan, random.pick(habits), random, cashiers)
  }
}

const inQuarters = ({start_date}: AcademicYear, total: number) =>
  quarters.map(({day, note}) => ({due_date: addDays(start_date, day), amount: total / 4, note}))

const addGradeFee = (school: School, {id, name}: Grade, year: AcademicYear, total_amount: number) =>
  school.TuitionTemplate.add({
    name: `قسط ${name}`,
    academic_year_id: year.id,
    grade_id: id,
    is_default: year.is_current,
    is_active: year.is_current,
    total_amount,
    installments: inQuarters(year, total_amount),
  })

/** Brothers and sisters pay less, and a few children nothing. */
function termsFor({total_amount}: TuitionTemplate, brothers: number, random: Random) {
  if (random.chance(0.015)) return {discount_amount: total_amount, notes: 'منحة كاملة للمتفوقين'}
  return brothers > 0 ? {discount_amount: total_amount / 10, notes: 'حسم الإخوة'} : {}
}

function postpone(school: School, plan: TuitionPlan) {
  const later = plan.installments.map(one => ({...one, due_date: addDays(one.due_date, 30)}))
  school.TuitionPlan.change(plan, {installments: scheduleOf(plan.id, later), is_customized: true})
}

type Habit = 'at once' | 'by the quarter' | 'late' | 'not at all'
const habits: readonly Habit[] = [
  ...(['at once', 'at once', 'at once', 'by the quarter', 'by the quarter', 'by the quarter'] as const),
  ...(['by the quarter', 'late', 'late', 'not at all'] as const),
]

function payAs(school: School, plan: TuitionPlan, habit: Habit, random: Random, cashiers: readonly User[]) {
  const {today} = school
  const pay = (amount: number, due: string | null, day: string) => {
    if (amount <= 0) return
    const payment_date = day < today ? day : today
    addPayment(school, plan, random.pick(cashiers), {
      ...{amount, payment_date, due_date: due, payment_method: random.pick(methods)},
      receipt_number: random.chance(0.8) ? String(2400 + school.TuitionPayment.size) : null,
      notes: random.chance(0.06)
        ? random.pick(['دفعها الجد', 'وصل الإشعار بالبريد', 'الباقي نهاية الشهر'])
        : null,
      created_at: `${payment_date}T08:${String(10 + random.below(50))}:00.000Z`,
    })
  }
  if (habit === 'not at all') return
  const {total_amount, discount_amount, academic_year} = plan
  if (habit === 'at once' || plan.installments.length === 0) {
    return pay(less(total_amount, discount_amount), null, addDays(academic_year.start_date, random.below(40)))
  }
  const due = standingOf(plan, today).filter(({due_date}) => due_date < today)
  const kept = habit === 'late' ? due.slice(0, -1) : due
  for (const {missing, due_date} of kept) pay(missing, due_date, addDays(due_date, random.below(9) - 5))
  const last = due.at(-1)
  if (habit === 'late' && last && random.chance(0.5)) pay(Math.round(last.missing / 2), last.due_date, today)
}
