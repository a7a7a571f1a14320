import type {StudentImportRowStatus, StudentImportStatus} from '#/api/types.generated'
import {askUntilKnown} from '#/features/student-import/askUntilKnown'
import * as operations from '#/features/student-import/operations.generated'
import type {StudentImportRecord, StudentImportRowModel} from '#/features/student-import/records'
import {mayHaveArrived} from '#/session/AppException'
import {fetchAllPages} from '#/session/fetchAllPages'
import {GraphQLApiEndpoint} from '#/session/GraphQLApiEndpoint'
import {service} from '#/shell/service'

/** Students from spreadsheets, on the server, which keeps a file's rows until somebody approves them. */
export class StudentImportRepository {
  constructor(private readonly api = service(GraphQLApiEndpoint)) {}

  /** The import that waits for approval, or else the one that the server is still reading. */
  async findImportInReview(): Promise<StudentImportRecord | undefined> {
    const [inReview, applying] = await Promise.all([this.#listOf('REVIEW', 1), this.#listOf('APPLYING', 1)])
    return inReview[0] ?? applying[0]
  }

  /** The file's first rows. */
  async headerPreview(file_id: string): Promise<readonly (readonly string[])[]> {
    const rows = await this.api.runGraphQLQuery(operations.studentImportHeaderPreview, {file_id})
    return rows.map(row => row.map(cell => cell ?? ''))
  }

  getMapping() {
    return this.api.runGraphQLQuery(operations.studentImportMappingGet)
  }

  setMapping(input: operations.StudentImportMappingSetInput) {
    return this.api.runGraphQLMutation(operations.studentImportMappingSet, {input})
  }

  /** Reads the whole file by the school's mapping. Each file has one import, with the latest mapping. */
  async create(file_id: string): Promise<StudentImportRecord> {
    for (const {id} of await this.#inReviewOf(file_id)) await this.cancel(id)
    try {
      return await this.api.runGraphQLMutation(operations.studentImportCreate, {input: {file_id}})
    } catch (error) {
      const made =
        mayHaveArrived(error) && (await askUntilKnown(async () => (await this.#inReviewOf(file_id))[0]))
      if (made) return made
      throw error
    }
  }

  async #inReviewOf(file_id: string): Promise<readonly StudentImportRecord[]> {
    return (await this.#listOf('REVIEW', 20)).filter(one => one.file_id === file_id)
  }

  async #listOf(status: StudentImportStatus, limit: number): Promise<readonly StudentImportRecord[]> {
    const input = {limit, offset: 0, status}
    return (await this.api.runGraphQLQuery(operations.studentImportList, {input})).items
  }

  get(id: string) {
    return this.api.runGraphQLQuery(operations.studentImportGet, {id})
  }

  rowList(import_id: string, status: StudentImportRowStatus | undefined, offset: number, limit = 30) {
    const input = {import_id, limit, offset, ...(status && {status})}
    return this.api.runGraphQLQuery(operations.studentImportRowList, {input})
  }

  allRows(import_id: string, status: StudentImportRowStatus): Promise<readonly StudentImportRowModel[]> {
    return fetchAllPages(({offset, limit}) => this.rowList(import_id, status, offset, limit))
  }

  /** The rows that brought no student; `count` is their number. */
  async leftOutRows(import_id: string, count: number): Promise<readonly StudentImportRowModel[]> {
    const limit = 100
    const found = new Map<string, StudentImportRowModel>()
    for (let offset = 0; found.size < count; offset += limit) {
      const {items, total} = await this.rowList(import_id, undefined, offset, limit)
      for (const row of items) if (row.result !== 'CREATED') found.set(row.id, row)
      if (items.length === 0 || offset + limit >= total) break
    }
    return [...found.values()]
  }

  approve(id: string, confirm_errors: boolean) {
    return this.api.runGraphQLMutation(operations.studentImportApprove, {input: {id, confirm_errors}})
  }

  cancel(id: string) {
    return this.api.runGraphQLMutation(operations.studentImportCancel, {id})
  }
}
