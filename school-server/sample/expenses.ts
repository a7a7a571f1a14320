import {addDays} from '../service/Clock'
import type {School} from '../service/School'
import type {Random} from './Random'

interface Habit {
  readonly type: string
  readonly what: readonly string[]
  readonly amount: readonly [least: number, most: number]
  readonly perMonth: number
}

/** What a school spends its money on, how often, and how much, in thousands. */
const habits: readonly Habit[] = [
  {type: 'الرواتب', what: ['رواتب الكادر'], amount: [58_000, 64_000], perMonth: 1},
  {type: 'الإيجار', what: ['إيجار المبنى'], amount: [9_000, 9_000], perMonth: 1},
  {type: 'الكهرباء والمياه', what: ['فاتورة الكهرباء', 'فاتورة المياه'], amount: [600, 1_800], perMonth: 2},
  {
    type: 'وقود الحافلات',
    what: ['مازوت للحافلات', 'زيت وفلاتر للحافلة الثالثة'],
    amount: [900, 1_600],
    perMonth: 4,
  },
  {
    type: 'الصيانة',
    what: ['إصلاح المدفأة في الصف الرابع', 'تبديل أقفال', 'دهان الممر', 'صيانة المولّدة'],
    amount: [150, 2_400],
    perMonth: 3,
  },
  {
    type: 'القرطاسية',
    what: ['ورق للطابعة', 'أقلام للسبورة', 'طباعة أوراق الامتحان', 'دفاتر الحضور'],
    amount: [80, 700],
    perMonth: 4,
  },
  {type: 'النظافة', what: ['مواد تنظيف', 'مناديل وصابون'], amount: [120, 400], perMonth: 3},
  {
    type: 'الأنشطة',
    what: ['رحلة إلى المتحف الوطني', 'جوائز لمسابقة القراءة', 'ضيافة يوم الأهل'],
    amount: [300, 2_800],
    perMonth: 2,
  },
]

/** Adds the expenses of the last twelve months. */
export function addExpenses(school: School, random: Random) {
  const heads = school.User.where({role: 'GENERAL_SUPERVISOR'})
  for (const [index, {type, what, amount, perMonth}] of habits.entries()) {
    const {id: expense_type_id} = school.ExpenseType.add({name: type, sort_order: index + 1, is_active: true})
    for (let month = 0; month < 12; month++) {
      for (let time = 0; time < perMonth; time++) {
        const expense_date = addDays(school.today, -30 * month - random.below(30))
        school.Expense.add({
          expense_type_id,
          expense_date,
          amount: random.between(...amount) * 1000,
          description: random.pick(what),
          notes: random.chance(0.1) ? 'الفاتورة في المصنّف الأزرق' : null,
          created_by_user_id: random.pick(heads).id,
          created_at: `${expense_date}T10:00:00.000Z`,
        })
      }
    }
  }
  school.ExpenseType.add({name: 'التأمين القديم', sort_order: habits.length + 1, is_active: false})
}
