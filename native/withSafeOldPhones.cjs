const {AndroidConfig, withAndroidManifest} = require('expo/config-plugins')

/** What newer versions of Android see to by themselves. */
module.exports = config =>
  withAndroidManifest(config, change => {
    // Up to Android 10 another program could lay its own sign-in page over this one.
    AndroidConfig.Manifest.getMainActivityOrThrow(change.modResults).$['android:taskAffinity'] = ''
    // Android 7 and 8 would send passwords unencrypted. A version that is being developed may.
    AndroidConfig.Manifest.getMainApplicationOrThrow(change.modResults).$['android:usesCleartextTraffic'] =
      'false'
    return change
  })
