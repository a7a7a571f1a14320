const {copyFileSync, mkdirSync, writeFileSync} = require('node:fs')
const path = require('node:path')
const {AndroidConfig, withAndroidManifest, withDangerousMod} = require('expo/config-plugins')
const {generateImageAsync} = require('@expo/image-utils')

const service = 'SchoolNotificationsService'
const logo = 'notification_logo'

/** What the native Android project needs so that the program itself shows the school's messages. */
module.exports = config => withSources(withManifest(config))

const withManifest = config =>
  withAndroidManifest(config, change => {
    const application = AndroidConfig.Manifest.getMainApplicationOrThrow(change.modResults)
    const name = `.${service}`
    application.receiver = [
      ...(application.receiver ?? []).filter(other => other.$['android:name'] !== name),
      {
        $: {'android:name': name, 'android:exported': 'false'},
        // The library's own has a lower priority.
        'intent-filter': [{action: [{$: {'android:name': 'expo.modules.notifications.NOTIFICATION_EVENT'}}]}],
      },
    ]
    AndroidConfig.Manifest.addMetaDataItemToMainApplication(
      application,
      'expo.modules.notifications.large_notification_icon',
      `@drawable/${logo}`,
      'resource',
    )
    return change
  })

const withSources = config =>
  withDangerousMod(config, [
    'android',
    async change => {
      const {projectRoot, platformProjectRoot} = change.modRequest
      const main = path.join(platformProjectRoot, 'app', 'src', 'main')
      const sources = path.join(main, 'java', ...config.android.package.split('.'))
      mkdirSync(sources, {recursive: true})
      copyFileSync(path.join(__dirname, `${service}.java`), path.join(sources, `${service}.java`))

      const picture = {src: config.icon, width: 192, height: 192, resizeMode: 'cover', name: logo}
      const {source} = await generateImageAsync({projectRoot, cacheType: logo}, picture)
      const pictures = path.join(main, 'res', 'drawable-xxhdpi')
      mkdirSync(pictures, {recursive: true})
      writeFileSync(path.join(pictures, `${logo}.png`), source)
      return change
    },
  ])
