import {crashReports} from '#/platform/crash-reports'
import type {CrashEvent} from '#/platform/crash-reports/CrashReports'
import {AppException} from '#/session/AppException'
import {Router} from '#/shell/router/Router'
import {service} from '#/shell/service'
import {settings} from '#/shell/settings'
import {StateHolder} from '#/state/StateHolder'

/** How the networks of browsers and phones say that a connection failed. */
const networkFailures = [
  'SocketException',
  'Failed host lookup',
  'Connection refused',
  'Connection reset',
  'Network is unreachable',
  "Can't assign requested address",
  'Software caused connection abort',
  'HandshakeException',
  'Connection closed before full header',
  'Connection closed while receiving data',
  'Connection terminated',
  'ClientException: Read failed',
  'ClientException: Write failed',
  'Broken pipe',
  'Bad file descriptor',
  'Unexpected end of input',
  'Network error occurred',
  'Network request failed',
  'semaphore timeout',
  'timed out',
  'Failed to fetch',
  'NetworkError when attempting to fetch',
  'Load failed',
  'The network connection was lost',
  'The Internet connection appears to be',
  'network error',
  'Error in body stream',
  'Request aborted by `abortTrigger`',
  'AbortError',
  'HTTP request failed, statusCode: 0,',
  // Browsers say this when a part of the program cannot be fetched.
  'Loading module',
]

/** A phone loses its connection all the time: such failures are never reported as errors. */
export function isNetworkFailure(error: unknown): boolean {
  if (error instanceof AppException && error.isNetwork) return true
  const text = String(error)
  return networkFailures.some(sign => text.includes(sign))
}

export function configureCrashReporting(): void {
  StateHolder.onFailure = reportHolderFailure
  if (!settings.crashReportsUrl) return
  crashReports.start({
    endpoint: settings.crashReportsUrl,
    environment: 'production',
    tracesSampleRate: 0.1,
    keep: filterCrashEvent,
  })
  const router = service(Router)
  router.listen(() => {
    const {path = ''} = router.current ?? {}
    crashReports.addBreadcrumb({message: path, category: 'navigation', level: 'info'})
  })
}

export function filterCrashEvent(event: CrashEvent, error: unknown): boolean {
  if (isNetworkFailure(error)) return false
  // The device's text input complains about selections that are already gone.
  if (/^invalid (selection|composing) /.test((error as Error | undefined)?.message ?? '')) return false
  // The server refuses some kinds of files; the user is told.
  const isRefusedUpload = event.request?.url?.endsWith('/files/upload-url')
  return !(isRefusedUpload && event.contexts?.response?.status_code === 400)
}

function reportHolderFailure(error: unknown, holder: string): void {
  // The failure has been recorded with its request.
  if (error instanceof AppException || isNetworkFailure(error)) return
  crashReports.report(error, {tags: {bloc: holder}})
}

interface Occasion {
  readonly operation?: string
  readonly details?: {readonly [name: string]: unknown}
}

/**
 * For a failure that the program lives with: `context` names the code that met it, such as "MessagingBloc.markRead". An
 * expected failure makes no report, but a line in the next one.
 */
export function reportError(error: unknown, context: string, {operation, details}: Occasion = {}): void {
  if (error instanceof AppException && error.isExpected) {
    addBackendBreadcrumb(error.message, context, operation)
  } else if (isNetworkFailure(error)) {
    const message = `${labelOf(context, operation)}: ${error instanceof Error ? error.message : error}`
    crashReports.addBreadcrumb({message, category: 'connectivity', level: 'warning'})
  } else {
    crashReports.report(error, {tags: {context, operation}, details, level: 'warning'})
  }
}

export function addBackendBreadcrumb(message: string, context: string, operation?: string): void {
  crashReports.addBreadcrumb({
    message: `${labelOf(context, operation)}: ${message}`,
    category: 'backend',
    level: 'info',
  })
}

export function reportMessageWithContext(message: string, context?: string): void {
  crashReports.reportMessage(message, {tags: {context}})
}

const labelOf = (context: string, operation: string | undefined) =>
  operation === undefined ? context : `${context}.${operation}`
