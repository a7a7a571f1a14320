import {attendanceScanRecord} from '#/features/attendance/operations.generated'
import * as operations from '#/features/cards/operations.generated'
import {GraphQLApiEndpoint} from '#/session/GraphQLApiEndpoint'
import {service} from '#/shell/service'

const kind = 'NFC_UID'

/** The students' cards for the gate and the bus, on the server. */
export class StudentCardsRepository {
  constructor(private readonly api = service(GraphQLApiEndpoint)) {}

  async listCards(student_user_id: string) {
    const input = {limit: 100, student_user_id}
    return (await this.api.runGraphQLQuery(operations.studentCredentialList, {input})).items
  }

  issueCard(student_user_id: string, value: string) {
    const input = {kind, student_user_id, value} as const
    return this.api.runGraphQLMutation(operations.studentCredentialIssue, {input})
  }

  revokeCard(id: string) {
    return this.api.runGraphQLMutation(operations.studentCredentialRevoke, {input: {id}})
  }

  /** The student of a card. */
  resolveCard(value: string) {
    return this.api.runGraphQLQuery(operations.studentCredentialResolve, {input: {kind, value}})
  }

  /** Marks the card's student as present today. */
  recordGateScan(value: string) {
    return this.api.runGraphQLMutation(attendanceScanRecord, {input: {kind, value}})
  }
}
