import type {StudentImportRowStatus} from '#/api/types.generated'
import * as operations from '#/features/student-import/operations.generated'
import type {ImportedRow, StudentImportRecord} from '#/features/student-import/records'
import {makeOrFind} from '#/session/changeOrLook'
import {SchoolApi} from '#/session/SchoolApi'
import {service} from '#/shell/service'

/** Students from spreadsheets, on the server: it reads the files, and keeps their rows until somebody agrees. */
export class StudentImportRepository {
  constructor(private readonly api = service(SchoolApi)) {}

  /** The one that somebody has yet to look through. */
  async findImportInReview(): Promise<StudentImportRecord | undefined> {
    const input = {limit: 1, offset: 0, status: 'REVIEW'} as const
    return (await this.api.runGraphQLQuery(operations.studentImportList, {input})).items[0]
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

  /** Reads the whole file by the school's mapping. What was read of it by an earlier one is of no use any more. */
  async create(file_id: string): Promise<StudentImportRecord> {
    const earlier = await this.#inReviewOf(file_id)
    if (earlier) await this.cancel(earlier.id)
    return makeOrFind(
      () => this.api.runGraphQLMutation(operations.studentImportCreate, {input: {file_id}}),
      () => this.#inReviewOf(file_id),
    )
  }

  async #inReviewOf(file_id: string): Promise<StudentImportRecord | undefined> {
    const input = {limit: 20, offset: 0, status: 'REVIEW'} as const
    const {items} = await this.api.runGraphQLQuery(operations.studentImportList, {input})
    return items.find(one => one.file_id === file_id)
  }

  get(id: string) {
    return this.api.runGraphQLQuery(operations.studentImportGet, {id})
  }

  rowList(import_id: string, status: StudentImportRowStatus | undefined, offset: number, limit = 30) {
    const input = {import_id, limit, offset, ...(status && {status})}
    return this.api.runGraphQLQuery(operations.studentImportRowList, {input})
  }

  /** The rows that brought no student, of which there are so many. */
  async leftOutRows(import_id: string, count: number): Promise<readonly ImportedRow[]> {
    const limit = 100
    const found = new Map<string, ImportedRow>()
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
