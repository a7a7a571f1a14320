const {AndroidConfig, withAndroidManifest} = require('expo/config-plugins')

const feature = (name, value, change) => ({$: {[`android:${name}`]: value, ...change}})

/** Has stores offer the program also to phones and tablets that lack what only some of its pages need. */
module.exports = config =>
  withAndroidManifest(config, change => {
    AndroidConfig.Manifest.ensureToolsAvailable(change.modResults)
    change.modResults.manifest['uses-feature'] = [
      // Who may use a camera is taken to need one that can focus.
      feature('name', 'android.hardware.camera', {'android:required': 'false'}),
      feature('name', 'android.hardware.camera.autofocus', {'android:required': 'false'}),
      // MapLibre wants this of everybody. Where it is missing, a notice stands in place of maps.
      feature('glEsVersion', '0x00030000', {'tools:node': 'remove'}),
    ]
    return change
  })
