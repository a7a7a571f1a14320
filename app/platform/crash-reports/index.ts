import type {CrashReports, ReportScope} from '#/platform/crash-reports/CrashReports'
import {withoutSecrets} from '#/platform/crash-reports/withoutSecrets'

type Sentry = typeof import('@sentry/react-native')

/** Fetched only where reports are wanted: it is larger than the program's first page. */
let sentry: Promise<Sentry> | undefined

function send(act: (sentry: Sentry) => void): void {
  sentry?.then(act).catch(() => {})
}

const contextOf = ({tags = {}, details, level}: ReportScope) => ({
  tags,
  ...(details && {contexts: {details: {...details}}}),
  ...(level && {level}),
})

export const crashReports: CrashReports = {
  start({endpoint, keep, ...options}) {
    sentry = import('@sentry/react-native')
    send(({init}) =>
      init({
        ...options,
        dsn: endpoint,
        sendDefaultPii: false,
        // A request's fields lie deeper than the library looks by itself.
        normalizeDepth: 8,
        attachScreenshot: false,
        attachViewHierarchy: false,
        // The libraries of a build are known, and need not travel with every report.
        integrations: usual => usual.filter(({name}) => name !== 'ModulesLoader'),
        // iPhones write down requests as well, with the whole address.
        ...{enableNetworkBreadcrumbs: false},
        beforeBreadcrumb: withoutSecrets,
        beforeSend: (event, hint) => (keep(event, hint.originalException) ? event : null),
      }),
    )
  },
  report: (error, scope) => send(({captureException}) => captureException(error, contextOf(scope))),
  reportMessage: (message, scope) => send(({captureMessage}) => captureMessage(message, contextOf(scope))),
  addBreadcrumb(breadcrumb) {
    const timestamp = Date.now() / 1000
    send(({addBreadcrumb}) => addBreadcrumb({...breadcrumb, timestamp}))
  },
  setTags: tags => send(({setTags}) => setTags(tags)),
}
