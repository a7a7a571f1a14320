import type {Rules} from '../../service/Rules'

const stores = {
  ANDROID: 'https://play.google.com/store/apps/details?id=app.sudrin.staff',
  IOS: 'https://apps.apple.com/app/id0000000000',
}

const olderThan = (version: string, other: string) => version.localeCompare(other, 'en', {numeric: true}) < 0

export const rules: Rules = {
  queries: {
    appVersionCheck({service, say}, {input}) {
      const {minimumVersion} = service
      return {
        update_required: olderThan(input.version, minimumVersion),
        min_version: minimumVersion,
        latest_version: minimumVersion,
        store_url: stores[input.platform],
        message: say({
          ar: 'حدّث التطبيق لتتابع عملك مع آخر التحسينات.',
          en: 'Update the app to go on working, with the latest improvements.',
        }),
      }
    },
  },

  controls: {
    /** `{version: '99.0'}` demands an update from every program, `{version: '1.0.0'}` lifts it. */
    setMinimumVersion(service, {version}: {version: string}) {
      service.minimumVersion = version
    },
  },
}
