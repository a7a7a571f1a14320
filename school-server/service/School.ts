import {Records} from './Records'
import {type Computed, recordShape} from './recordShape'
import {conflict} from './refusals'
import type {Service} from './Service'
import {objectTypes} from './schema'
import type {AcademicYear, ObjectTypes, School as Settings, Term} from './schema.generated'

type AllRecords = {readonly [Type in keyof ObjectTypes]: Records<ObjectTypes[Type]>}

/** One school: its records by type, `school.Section.get(id)`, and its settings, day, current year and term. */
export type School = SchoolLife & AllRecords

class SchoolLife {
  declare readonly School: Records<Settings>
  declare readonly AcademicYear: Records<AcademicYear>
  declare readonly Term: Records<Term>

  constructor(readonly service: Service) {}

  get settings(): Settings {
    return this.School.all[0]!
  }

  /** The date in the school's time zone. */
  get today(): string {
    return this.service.clock.today(this.settings.timezone)
  }

  /** The date of an instant in the school's time zone. */
  dayOf = (instant: string) => this.service.clock.dayOf(new Date(instant), this.settings.timezone)

  get currentYear(): AcademicYear | undefined {
    return this.AcademicYear.all.find(year => year.is_current)
  }

  /** The current year, for rules that need one: a new school has none yet. */
  get presentYear(): AcademicYear {
    if (!this.currentYear) throw conflict(noYear)
    return this.currentYear
  }

  get currentTerm(): Term | undefined {
    return this.Term.all.find(term => term.is_current)
  }
}

const noYear = {
  ar: 'لم يُفتح عام دراسي للمدرسة بعد',
  en: 'No academic year has been opened for the school yet',
}

export function createSchool(service: Service, computed: Record<string, Record<string, Computed>>): School {
  const school = new SchoolLife(service) as School
  for (const type of objectTypes) {
    const shape = recordShape(type, computed[type.name] ?? {}, school)
    const records = new Records(shape, service.clock, () => service.newId(type.name))
    Object.defineProperty(school, type.name, {value: records})
  }
  return school
}
