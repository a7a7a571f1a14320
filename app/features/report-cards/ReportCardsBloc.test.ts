import {afterAll, beforeAll, expect, test} from 'vitest'
import {ReportCardRepository} from '#/features/report-cards/ReportCardRepository'
import {ReportCardsBloc} from '#/features/report-cards/ReportCardsBloc'
import {SessionBloc} from '#/session/SessionBloc'
import {service} from '#/shell/service'
import {settings} from '#/shell/settings'
import {type SchoolServer, startSchoolServer} from '../../../school-server/SchoolServer'
import {TestClient} from '../../../school-server/testClient'

let server: SchoolServer
let office: TestClient

beforeAll(async () => {
  server = await startSchoolServer()
  settings.apiUrl = server.url
  await service(SessionBloc).signIn('0911000001', 'school-demo')
  office = await TestClient.signIn(server, '0911000001')
})
afterAll(() => server.close())

/** A section of the present year, and the term that is over. */
async function findClass(place: number) {
  const {academicYearList} = await office.ask('{academicYearList(input: {}) {items {id is_current}}}')
  const {id} = academicYearList.items.find((year: {is_current: boolean}) => year.is_current)
  const {termList, sectionList} = await office.ask(
    `query ($year: ID!) {
      termList(input: {filter: {academic_year_id: $year}}) {items {id}}
      sectionList(input: {limit: 100, filter: {academic_year_id: $year}}) {items {id}}
    }`,
    {year: id},
  )
  const period = {kind: 'TERM', term_id: termList.items[0].id} as const
  return {period, section_id: sectionList.items[place].id as string}
}

const mark = (assessment_id: string, grade: object) =>
  office.ask(
    'mutation ($input: StudentGradeBatchSaveInput!) {studentGradeBatchSave(input: $input) {updated_count}}',
    {input: {assessment_id, grades: [grade]}},
  )

test.each([
  ['everybody has a card', 2, false],
  ['somebody has none, and gets none', 3, true],
])('a section’s cards are published with the marks of that moment: %s', async (_, place, hasNewcomer) => {
  const {period, section_id} = await findClass(place)
  const repository = new ReportCardRepository()
  const holder = new ReportCardsBloc()
  const cards = async () => {
    const {items} = await repository.list({period, section_id}, 0)
    return Promise.all(items.map(({id}) => repository.get(id)))
  }
  await holder.bulkGenerateReportCards({...period, section_id})
  const issued = await cards()
  const [best, lost] = issued.toSorted((one, other) => other.gpa! - one.gpa!)
  const assessmentsOf = ({mark_sheet}: (typeof issued)[number]) =>
    mark_sheet!.subjects.flatMap(({entries}) => entries.map(({assessment}) => assessment.id))
  const [first] = assessmentsOf(best!)
  await mark(first!, {student_user_id: best!.student_user_id, numeric_score: 0})
  for (const id of assessmentsOf(lost!)) await mark(id, {student_user_id: lost!.student_user_id, clear: true})
  if (hasNewcomer) {
    const {studentEnroll} = await office.ask(
      'mutation ($input: StudentEnrollInput!) {studentEnroll(input: $input) {student {user_id}}}',
      {input: {first_name: 'دانا', last_name: 'سعد', section_id}},
    )
    await mark(first!, {student_user_id: studentEnroll.student.user_id, numeric_score: 20})
  }

  await holder.bulkPublishReportCards(period, section_id, true)
  const published = await cards()
  expect(published.map(({id}) => id)).toEqual(issued.map(({id}) => id))
  expect(published.every(card => card.is_published)).toBe(true)
  for (const {id, gpa, rank_in_section, mark_sheet} of published) {
    // A renewed card without marks would be empty.
    if (id === lost!.id) expect(gpa).toBe(lost!.gpa)
    else {
      expect(gpa).toBe(mark_sheet!.overall_percentage)
      const better = published.filter(({mark_sheet}) => mark_sheet!.overall_percentage! > gpa!)
      expect(rank_in_section).toBe(1 + better.length)
    }
  }
})
