/*
 * Checks mark reports, report cards and changes of subjects through a client that is signed in to
 * a running server. Each test gets a fresh server and builds the same class with openSmallClass,
 * whose marks are few enough to work out by hand. The order of its students matters throughout:
 * the first has the best result, the second lacks two marks, and the third comes last. The tests
 * then change something through mutations and compare what the queries return.
 */
import {afterEach, beforeEach, expect, test} from 'vitest'
import {type SchoolServer, startSchoolServer} from '../../SchoolServer'
import {TestClient} from '../../testClient'

/**
 * Both are replaced before each test, so nothing that one test stores can reach the next.
 */
let server: SchoolServer
let owner: TestClient

beforeEach(async () => {
  server = await startSchoolServer()
  owner = await TestClient.signIn(server, '0911000001')
})
// The arrow function returns the result of close, so Vitest waits for it if it is a promise.
afterEach(() => server.close())

/** Returns the id of a new record, or the other fields that `answer` names. */
async function make(name: string, input: object, answer = 'id') {
  const made = await owner.change(name, input, `{${answer}}`)
  // When the answer does not ask for an id, made.id is undefined and the whole object is returned,
  // as with student {user_id} below.
  return made.id ?? made
}

/** A class of three with marks that can be worked out on paper. */
async function openSmallClass() {
  // The year, the scale and the category are not created here; the server must already have a
  // current year, a default scale and at least one category.
  const {academicYearList, descriptiveScaleTemplateList, assessmentCategoryList} = await owner.ask(`{
    academicYearList(input: {}) {items {id is_current}}
    descriptiveScaleTemplateList(input: {}) {items {id is_default}}
    assessmentCategoryList(input: {}) {items {id}}
  }`)
  const academic_year_id = academicYearList.items.find((year: {is_current: boolean}) => year.is_current).id
  const scale = descriptiveScaleTemplateList.items.find((one: {is_default: boolean}) => one.is_default).id
  const {termList, descriptiveScaleLevelList} = await owner.ask(
    `query ($year: ID!, $scale: ID!) {
      termList(input: {filter: {academic_year_id: $year}}) {items {id semester}}
      descriptiveScaleLevelList(input: {filter: {template_id: $scale}}) {items {id}}
    }`,
    {year: academic_year_id, scale},
  )
  const term_id = termList.items.find((term: {semester: string}) => term.semester === 'FIRST').id
  // Takes the first and the third level of the scale. The labels expected in the first test depend
  // on that order.
  const [excellent, , weak] = descriptiveScaleLevelList.items.map(({id}: {id: string}) => id)

  // The new grade and section hold only what is added here, which keeps every rank among three
  // students.
  const grade_id = await make('gradeCreate', {name: 'صف صغير', order: 99})
  const section_id = await make('sectionCreate', {name: 'أ', grade_id, academic_year_id})
  const students: string[] = []
  // Students are enrolled one after another, so that their position in the array matches the
  // position of their marks in the lists below.
  for (const first_name of ['أمل', 'باسم', 'جاد']) {
    const input = {first_name, last_name: 'سعد', section_id}
    students.push((await make('studentEnroll', input, 'student {user_id}')).student.user_id)
  }
  const addSubject = (name: string, fields: object) =>
    make('subjectCreate', {name, grade_id, academic_year_id, whole_year: true, ...fields})
  const mark = async (subject_id: string, max_score: number, weight_percent: number, marks: object[]) => {
    const assessment = {
      name: `${max_score} ${weight_percent}`,
      assessment_category_id: assessmentCategoryList.items[0].id,
      subject_id,
      term_id,
      max_score,
      weight_percent,
    }
    const assessment_id = await make('assessmentCreate', assessment)
    // An empty object stands for a missing mark and its row is left out. A list of score(40), {}
    // and score(10) sends two rows, for the students at 0 and 2.
    const grades = marks.flatMap((value, index) =>
      Object.keys(value).length > 0 ? {student_user_id: students[index], ...value} : [],
    )
    await make('studentGradeBatchSave', {assessment_id, grades}, 'created_count')
  }
  const score = (numeric_score: number) => ({numeric_score})
  const level = (descriptive_level_id: string) => ({descriptive_level_id})

  const maths = await addSubject('حساب', {grading_method: 'NUMERIC', max_grade: 40, passing_grade: 20})
  await mark(maths, 20, 30, [score(15), score(10), score(8)])
  await mark(maths, 50, 60, [score(40), {}, score(10)])
  // With a weight of 0 this counts as follow-up: it shows in followup_count but leaves the
  // percentage alone.
  await mark(maths, 10, 0, [score(1), score(1), score(10)])
  const science = await addSubject('علوم', {grading_method: 'NUMERIC', max_grade: 10, passing_grade: 5})
  // Of 5 these are 100, 50 and 40 %, so 10, 5 and 4 of the subject's 10. The 5 sits exactly on the
  // passing grade and passes.
  await mark(science, 5, 100, [score(5), score(2.5), score(2)])
  const music = await addSubject('موسيقا', {
    grading_method: 'DESCRIPTIVE',
    descriptive_scale_template_id: scale,
  })
  await mark(music, 100, 100, [level(excellent), {}, level(weak)])
  // The mark function is handed out too, so that a test can add assessments for the same array of
  // students.
  return {grade_id, section_id, term_id, academic_year_id, students, scale, subjects: {maths, music}, mark}
}

test('a small class’s results are what they are on paper', async () => {
  const {section_id, term_id, academic_year_id, students} = await openSmallClass()
  const report = async (period: object) => {
    const {markReport} = await owner.ask(
      `query ($input: MarkReportInput!) {markReport(input: $input) {
        rows {student_user_id rank overall_percentage
          cells {percentage final_score passed is_complete followup_count result_level {label}}}
        subject_stats {average_percentage highest lowest pass_count fail_count ungraded_count incomplete_count}
      }}`,
      {input: {section_id, ...period}},
    )
    return markReport
  }
  const {rows, subject_stats} = await report({term_id})
  // A cell without a label expects a result_level of null, which is the case for numeric subjects
  // and for a missing level.
  const cell = (...[percentage, final_score, passed, is_complete, followup_count, label]: unknown[]) => ({
    percentage,
    final_score,
    passed,
    is_complete,
    followup_count,
    result_level: label ? {label} : null,
  })
  // The rank also picks the student, so the expected rows state that the best student was enrolled
  // first and that the report is sorted by rank.
  const row = (rank: number, overall_percentage: number, ...cells: object[]) => ({
    student_user_id: students[rank - 1],
    rank,
    overall_percentage,
    cells,
  })
  // The overall percentage divides the points by 50, the 40 of maths and the 10 of science: 25
  // gives 50 % and 14.67 gives 29.34 %. Music has levels but no points, so it does not enter.
  expect(rows).toEqual([
    // (15/20 × 30 + 40/50 × 60) ÷ 90 = 78.33 %, of 40: 31.33. With 10 of 10: 41.33 of 50.
    row(
      1,
      82.66,
      cell(78.33, 31.33, true, true, 1),
      cell(100, 10, true, true, 0),
      cell(null, null, true, true, 0, 'ممتاز'),
    ),
    // A missing exam does not count as a zero.
    row(2, 50, cell(50, 20, true, false, 1), cell(50, 5, true, true, 0), cell(null, null, null, false, 0)),
    // (8/20 × 30 + 10/50 × 60) ÷ 90 = 26.67 %. The full marks for follow-up do not help.
    row(
      3,
      29.34,
      cell(26.67, 10.67, false, true, 1),
      cell(40, 4, false, true, 0),
      cell(null, null, false, true, 0, 'يحتاج دعماً'),
    ),
  ])
  // The average is (78.33 + 50 + 26.67) ÷ 3 = 51.67. The second student lacks one maths mark but
  // has another, and is therefore incomplete without being ungraded.
  expect(subject_stats[0]).toEqual({
    average_percentage: 51.67,
    highest: 31.33,
    lowest: 10.67,
    pass_count: 2,
    fail_count: 1,
    ungraded_count: 0,
    incomplete_count: 1,
  })
  // The second term has no assessments yet, so the year's results are those of the first.
  const year = await report({academic_year_id})
  expect(year.rows.map((one: {overall_percentage: number}) => one.overall_percentage)).toEqual([
    82.66, 50, 29.34,
  ])
  // A subject is incomplete where a mark that counts is missing, even beside others of the same term.
  const {yearMarkSheet, termList} = await owner.ask(
    `query ($id: ID!, $year: ID!) {
      yearMarkSheet(student_user_id: $id, academic_year_id: $year) {subjects {missing_term_ids}}
      termList(input: {filter: {academic_year_id: $year}}) {items {id}}
    }`,
    {id: students[1], year: academic_year_id},
  )
  const second = termList.items.map(({id}: {id: string}) => id).filter((id: string) => id !== term_id)
  // In the order maths, science, music: the second student lacks a mark in maths and in music in
  // the first term, while science is missing only in the terms that have no assessments.
  expect(yearMarkSheet.subjects).toEqual([
    {missing_term_ids: [term_id, ...second]},
    {missing_term_ids: second},
    {missing_term_ids: [term_id, ...second]},
  ])
})

test('an incomplete card is published only when that was accepted, alone or with its class', async () => {
  const {section_id, term_id} = await openSmallClass()
  const period = {kind: 'TERM', section_id, term_id}
  const issue = (fields: object) =>
    make(
      'reportCardBulkGenerate',
      {...period, ...fields},
      'created updated skipped_published incomplete_count',
    )
  // The one incomplete card belongs to the second student.
  const none = {created: 0, updated: 0, skipped_published: 0, incomplete_count: 1}
  // The dry run reports three new cards but stores none, which is why the real run after it
  // creates three again. Only then does another dry run speak of updates.
  expect(await issue({dry_run: true})).toEqual({...none, created: 3})
  expect(await issue({})).toEqual({...none, created: 3})
  expect(await issue({dry_run: true})).toEqual({...none, updated: 3})

  const publish = (fields: object) => make('reportCardBulkPublish', {...period, ...fields}, 'published')
  await expect(publish({})).rejects.toThrow('REPORT_CARD_INCOMPLETE')
  const cards = async () => {
    const {reportCardList} = await owner.ask(
      `query ($input: ReportCardListInput!) {reportCardList(input: $input) {
        items {id is_published gpa rank_in_section total_students missing_subject_count}}}`,
      {input: {filter: {section_id, term_id}}},
    )
    return reportCardList.items
  }
  // One incomplete card holds back the whole class: the two complete ones were not published
  // either.
  expect((await cards()).filter((card: {is_published: boolean}) => card.is_published)).toEqual([])
  const incomplete = (await cards()).find(
    (card: {missing_subject_count: number}) => card.missing_subject_count,
  )
  // The two missing subjects are maths and music.
  expect(incomplete).toMatchObject({gpa: 50, rank_in_section: 2, total_students: 3, missing_subject_count: 2})
  expect(await publish({confirm_incomplete: true})).toEqual({published: 3})
  // Published cards are skipped when the class is issued again, and the incomplete one among them
  // is no longer counted.
  expect(await issue({})).toEqual({...none, skipped_published: 3, incomplete_count: 0})
})

test('whoever leaves keeps the marks, and the card that was published', async () => {
  const {section_id, term_id, students} = await openSmallClass()
  const period = {kind: 'TERM', section_id, term_id}
  await make('reportCardBulkGenerate', period, 'created')
  await make('reportCardBulkPublish', {...period, confirm_incomplete: true}, 'published')
  const [student_user_id] = students
  // Reads both the sheet worked out from the marks and the issued card, so that a change in either
  // shows up in the comparison.
  const papers = () =>
    owner.ask(
      `query ($id: ID!, $term: ID!) {
        markSheet(student_user_id: $id, term_id: $term) {overall_percentage subjects {subject {name}}}
        reportCardList(input: {filter: {student_user_id: $id}}) {items {
          id gpa rank_in_section total_students mark_sheet {overall_percentage subjects {percentage}}
        }}
      }`,
      {id: student_user_id, term: term_id},
    )
  const before = await papers()
  // Makes sure that there is something to lose; two empty results would also be equal.
  expect(before.markSheet.subjects).toHaveLength(3)

  const {studentEnrollmentList} = await owner.ask(
    'query ($id: ID!) {studentEnrollmentList(input: {filter: {student_user_id: $id}}) {items {id}}}',
    {id: student_user_id},
  )
  const {id} = studentEnrollmentList.items[0]
  await owner.ask('mutation ($id: ID!) {studentEnrollmentRemove(id: $id) {id}}', {id})
  expect(await papers()).toEqual(before)
  // Issuing the card anew after the student has left must not alter the published one.
  await make('reportCardGenerate', {student_user_id, term_id})
  expect(await papers()).toEqual(before)
})

test('a place on a card is one among those with whom it was first issued', async () => {
  const {grade_id, section_id, term_id, academic_year_id, students, subjects, mark} = await openSmallClass()
  // The filter names the grade and not the section, so cards from the second section opened later
  // are found as well.
  const places = async () => {
    const {reportCardList} = await owner.ask(
      `query ($input: ReportCardListInput!) {
        reportCardList(input: $input) {items {student_user_id rank_in_section total_students}}
      }`,
      {input: {filter: {grade_id, term_id}}},
    )
    type Card = {student_user_id: string; rank_in_section: number; total_students: number}
    const cards = reportCardList.items.map((card: Card) => [
      card.student_user_id,
      `${card.rank_in_section} / ${card.total_students}`,
    ])
    // Follows the order of the students array, whatever order the server used. A student without a
    // card would show as undefined.
    return students.map(id => new Map(cards).get(id))
  }
  await make('reportCardBulkGenerate', {kind: 'TERM', section_id, term_id}, 'created')
  expect(await places()).toEqual(['1 / 3', '2 / 3', '3 / 3'])

  // The third student's maths rises to (12 + 12 + 100) ÷ 190 = 65.26 %, about 26.1 of 40. With 4
  // from science that is about 60 % overall, ahead of the second student's 50 %.
  await mark(subjects.maths, 10, 100, [{}, {}, {numeric_score: 10}])
  expect(await places()).toEqual(['1 / 3', '2 / 3', '3 / 3'])
  // New marks alone move no one. Once the third student's card is issued anew, the second
  // student's place changes as well, although that card was not requested.
  await make('reportCardGenerate', {student_user_id: students[2], term_id})
  expect(await places()).toEqual(['1 / 3', '3 / 3', '2 / 3'])

  const other = await make('sectionCreate', {name: 'ب', grade_id, academic_year_id})
  const newcomer = {first_name: 'دانا', last_name: 'سعد', section_id: other}
  // The mark function reads this same array, so the newcomer can be marked at position 3.
  students.push((await make('studentEnroll', newcomer, 'student {user_id}')).student.user_id)
  // Deleting the section moves its three students into the newcomer's section, where four now
  // stand together.
  await owner.ask('mutation ($id: ID!, $to: ID) {sectionDelete(id: $id, move_to_section_id: $to) {id}}', {
    id: section_id,
    to: other,
  })
  await mark(subjects.maths, 10, 100, [{}, {}, {}, {numeric_score: 10}])
  await make('reportCardBulkGenerate', {kind: 'TERM', section_id: other, term_id}, 'created')
  // The three earlier cards still count among three, while the newcomer's counts among four. That
  // is why two cards can both show a first place.
  expect(await places()).toEqual(['1 / 3', '3 / 3', '2 / 3', '1 / 4'])
})

test('a subject with marks stays, and is marked as it was', async () => {
  const {subjects, scale} = await openSmallClass()
  await expect(
    owner.ask('mutation ($id: ID!) {subjectDelete(id: $id) {id}}', {id: subjects.maths}),
  ).rejects.toThrow('CONFLICT')
  // Neither direction is allowed once marks exist: maths cannot turn to levels, nor music to
  // numbers.
  const toWords = {grading_method: 'DESCRIPTIVE', descriptive_scale_template_id: scale}
  await expect(make('subjectUpdate', {id: subjects.maths, ...toWords})).rejects.toThrow('VALIDATION')
  await expect(make('subjectUpdate', {id: subjects.music, grading_method: 'NUMERIC'})).rejects.toThrow(
    'VALIDATION',
  )
  // Sending the method and scale that the subject already has is no change and goes through; a
  // rejection here would fail the test.
  await make('subjectUpdate', {id: subjects.music, ...toWords})
})
