const {AndroidConfig, withAndroidManifest} = require('expo/config-plugins')

const feature = (name, value, change) => ({$: {[`android:${name}`]: value, ...change}})

/** Has stores offer the program also to phones that lack a part which only some pages need. */
module.exports = config =>
  withAndroidManifest(config, change => {
    AndroidConfig.Manifest.ensureToolsAvailable(change.modResults)
    change.modResults.manifest['uses-feature'] = [
      // Stores take a program that may use a camera to need one that can focus.
      feature('name', 'android.hardware.camera', {'android:required': 'false'}),
      feature('name', 'android.hardware.camera.autofocus', {'android:required': 'false'}),
      // MapLibre asks for this. Without it, a notice stands in the place of maps.
      feature('glEsVersion', '0x00030000', {'tools:node': 'remove'}),
    ]
    return change
  })
