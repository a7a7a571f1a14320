/** What a report carries besides the failure: tags to search by, and details to read. */
export interface ReportScope {
  readonly tags?: {readonly [name: string]: string | undefined}
  readonly details?: {readonly [name: string]: unknown} | undefined
  readonly level?: 'warning'
}

interface Breadcrumb {
  readonly message: string
  readonly category: 'backend' | 'connectivity' | 'graphql' | 'navigation'
  readonly level: 'info' | 'warning'
  readonly data?: {readonly [name: string]: unknown}
}

/** A report as it is about to leave: the failure, and the request that it was about. */
export interface CrashEvent {
  readonly request?: {readonly url?: string}
  readonly contexts?: {readonly response?: {readonly status_code?: number}}
}

/** The service that collects crashes. Until it is started, everything else does nothing. */
export interface CrashReports {
  start(options: {
    endpoint: string
    environment: string
    tracesSampleRate: number
    /** Whether to send this report. */
    keep: (event: CrashEvent, error: unknown) => boolean
  }): void
  report(error: unknown, scope: ReportScope): void
  reportMessage(message: string, scope: ReportScope): void
  addBreadcrumb(breadcrumb: Breadcrumb): void
  /** Marks every later report; undefined takes the mark away. */
  setTags(tags: {readonly [name: string]: string | undefined}): void
}
