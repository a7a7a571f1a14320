import type {StudentImportRowStatus} from '#/api/types.generated'
import {askUntilKnown} from '#/features/student-import/askUntilKnown'
import type {StudentImportRecord, StudentImportRowModel} from '#/features/student-import/records'
import {StudentImportRepository} from '#/features/student-import/StudentImportRepository'
import {ApiException, failureCodeOf, mayHaveArrived} from '#/session/AppException'
import {service} from '#/shell/service'
import {type ListPage, noPages} from '#/state/ListPage'
import {LoadingHolder} from '#/state/LoadingHolder'

interface StudentImportReviewState {
  readonly summary: StudentImportRecord | undefined
  readonly rows: ListPage<StudentImportRowModel>
  /** Once the import is over, the rows that brought no student. */
  readonly leftOut: readonly StudentImportRowModel[]
}

const hasErrorRows = (error: unknown) => failureCodeOf(error) === 'IMPORT_HAS_ERRORS'

/** In milliseconds: the pause between two requests while the server reads the file. */
const pause = 3000

/** One file's rows as the server has read them, and their import. */
export class StudentImportCubit extends LoadingHolder<StudentImportReviewState> {
  #id = ''
  #timer: ReturnType<typeof setTimeout> | undefined

  constructor(private readonly repository = service(StudentImportRepository)) {
    super({summary: undefined, rows: noPages, leftOut: []})
    this.own(() => clearTimeout(this.#timer))
  }

  loadImport(id: string): Promise<void> {
    this.#id = id
    return this.load('summary', () => this.#readSummary(), id)
  }

  loadRows(status: StudentImportRowStatus | undefined): Promise<void> {
    return this.loadPages('rows', (...page) => this.repository.rowList(this.#id, status, ...page), status)
  }

  loadLeftOut(count: number): Promise<void> {
    return this.load('leftOut', () => this.repository.leftOutRows(this.#id, count))
  }

  /** How many of these names the school already has: the file may bring those students a second time. */
  async countKnown(): Promise<number> {
    const rows = await this.repository.allRows(this.#id, 'WARNING')
    return rows.filter(({issues}) => issues.some(({code}) => code === 'DUPLICATE_NAME_IN_SCHOOL')).length
  }

  /** Answers false when rows with errors would be left out, and the user has not agreed to that yet. */
  confirmImport(confirmErrors: boolean): Promise<boolean> {
    return this.change(async () => {
      try {
        await this.#decide(() => this.repository.approve(this.#id, confirmErrors), ['APPLYING', 'APPLIED'])
        return true
      } catch (error) {
        if (hasErrorRows(error)) return false
        throw error
      }
    }, 'summary')
  }

  cancelImport(): Promise<void> {
    return this.change(() => this.#decide(() => this.repository.cancel(this.#id), ['CANCELLED']), 'summary')
  }

  async #decide(change: () => Promise<unknown>, outcomes: readonly string[]): Promise<void> {
    const isMade = async () => outcomes.includes((await this.repository.get(this.#id)).status) || undefined
    try {
      await change()
    } catch (error) {
      if (mayHaveArrived(error) && (await askUntilKnown(isMade))) return
      // A colleague was quicker: the page shows the outcome.
      if (error instanceof ApiException && error.code === 'CONFLICT' && !hasErrorRows(error))
        void this.reload('summary')
      throw error
    }
  }

  async #readSummary(): Promise<StudentImportRecord> {
    clearTimeout(this.#timer)
    let summary = this.state.summary
    try {
      summary = await this.repository.get(this.#id)
      return summary
    } finally {
      if (summary?.status === 'APPLYING' && !this.isClosed)
        this.#timer = setTimeout(() => void this.reload('summary'), pause)
    }
  }
}
