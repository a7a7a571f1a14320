import {readdirSync, readFileSync} from 'node:fs'
import {join} from 'node:path'
import {
  concatAST,
  type FieldNode,
  type GraphQLInputType,
  getNamedType,
  isEnumType,
  isInputObjectType,
  isListType,
  isNonNullType,
  Kind,
  type NamedTypeNode,
  parse,
  print,
  separateOperations,
  typeFromAST,
} from 'graphql'
import {afterAll, expect, test} from 'vitest'
import {sampleCalls} from './sampleCalls'
import {executeRequest} from './service/executeRequest'
import {schema} from './service/schema'

const app = join(import.meta.dirname, '../app')
const documents = readdirSync(app, {recursive: true, encoding: 'utf8'})
  .filter(file => file.endsWith('.graphql') && !file.endsWith('school.graphql'))
  .map(file => parse(readFileSync(join(app, file), 'utf8')))

const {service, school, rules, callOf} = await sampleCalls()
afterAll(() => service.close())

const owner = callOf('0911000001')
const student = school.StudentProfile.all[0]!
const ids: Record<string, string> = {
  academic_year_id: school.currentYear!.id,
  announcement_id: school.Announcement.where({type: 'POINTS_CHALLENGE'})[0]!.id,
  conversation_id: school.Conversation.all[0]!.id,
  file_id: school.StudentImport.all[0]!.file_id,
  grade_id: student.grade_id!,
  import_id: school.StudentImport.all[0]!.id,
  section_id: student.section_id!,
  series_id: school.AssessmentSeries.all[0]!.id,
  student_profile_id: student.id,
  student_user_id: student.user_id,
  template_id: school.TuitionTemplate.all[0]!.id,
  term_id: school.currentTerm!.id,
  tuition_plan_id: school.TuitionPlan.all[0]!.id,
  studentUserId: student.user_id,
  termId: school.currentTerm!.id,
  academicYearId: school.currentYear!.id,
  busId: school.Bus.all[0]!.id,
  templateId: school.BusTripTemplate.all[0]!.id,
  tripId: school.BusTrip.all[0]!.id,
  trip_id: school.BusTrip.all[0]!.id,
  userId: owner.user.id,
  AnnouncementGet: school.Announcement.all[0]!.id,
  AnnouncementResponseReport: school.Announcement.where({type: 'POLL'})[0]!.id,
  AnnouncementSeenReport: school.Announcement.all[0]!.id,
  ConversationGet: school.Conversation.all[0]!.id,
  TicketGet: school.Conversation.where({kind: 'TICKET'})[0]!.id,
  BusGet: school.Bus.all[0]!.id,
  BusTripGet: school.BusTrip.all[0]!.id,
  BusTripGetNoStudents: school.BusTrip.all[0]!.id,
  GradeDeletePreview: student.grade_id!,
  SectionDeletePreview: student.section_id!,
  StudentRosterGet: school.StudentRoster.all[0]!.id,
  SchoolUserDeletePreview: student.user_id,
  StudentDeletePreview: student.id,
  ReportCardGet: school.ReportCard.all[0]!.id,
  StudentGet: student.id,
  SchoolUserGet: student.user_id,
  StudentBusTripsGet: student.id,
  StudentImportGet: school.StudentImport.all[0]!.id,
  StudentProfileByUser: student.user_id,
  TuitionPlanGet: school.TuitionPlan.all[0]!.id,
  TuitionTemplateGet: school.TuitionTemplate.all[0]!.id,
  SubjectGet: school.Subject.all[0]!.id,
}

/** The required inputs of an operation, with ids of existing records. */
function sampleValue(type: GraphQLInputType, name: string, operation: string): unknown {
  if (!isNonNullType(type)) return undefined
  const inner = type.ofType
  if (isListType(inner)) return []
  if (isEnumType(inner)) return inner.getValues()[0]!.name
  if (!isInputObjectType(inner)) {
    const texts = {ID: ids[name] ?? ids[operation] ?? 'unknown', String: school.today, Boolean: true}
    return texts[getNamedType(inner).name as keyof typeof texts] ?? 1
  }
  const fields = Object.values(inner.getFields())
  return Object.fromEntries(fields.map(field => [field.name, sampleValue(field.type, field.name, operation)]))
}

const operations = documents.flatMap(({definitions}) =>
  definitions.filter(part => part.kind === Kind.OPERATION_DEFINITION),
)
const queries = operations.filter(({operation}) => operation === 'query')
const texts = separateOperations(concatAST(documents))

test('every request of the program has a rule', () => {
  const {queries, mutations} = rules
  const missing = operations
    .flatMap(({selectionSet}) => selectionSet.selections)
    .map(field => (field as FieldNode).name.value)
    .filter(name => !(name in queries || name in mutations))
  expect(missing, 'Requests that need a rule in school-server/rules').toEqual([])
})

test.for(queries.map(query => ({...query, operationName: query.name!.value})))(
  '$operationName answers the owner',
  async ({operationName, variableDefinitions}) => {
    const variables = variableDefinitions?.map(({variable: {name}, type}) => {
      const variableType = typeFromAST(schema, type as NamedTypeNode) as GraphQLInputType
      return [name.value, sampleValue(variableType, name.value, operationName)]
    })
    const request = {
      operationName,
      query: print(texts[operationName]!),
      variables: Object.fromEntries(variables ?? []),
    }
    const {errors} = await executeRequest(owner, request)
    expect(errors).toBeUndefined()
  },
)
