const {AndroidConfig, withAndroidManifest} = require('expo/config-plugins')

/** Protects older phones from attacks that newer versions of Android prevent by themselves. */
module.exports = config =>
  withAndroidManifest(config, change => {
    // Up to Android 10 another program could lay its own sign-in page over this one.
    AndroidConfig.Manifest.getMainActivityOrThrow(change.modResults).$['android:taskAffinity'] = ''
    // Android 7 and 8 would send passwords unencrypted. Only a version for development may.
    AndroidConfig.Manifest.getMainApplicationOrThrow(change.modResults).$['android:usesCleartextTraffic'] =
      'false'
    return change
  })
