const {AndroidConfig, withAndroidManifest, withAppDelegate} = require('expo/config-plugins')

/** Keeps the program's data out of a phone's backups. */
module.exports = config => withNothingFromAndroid(withoutAttachmentsFromIphones(config))

/** A library of react-native-compressor allows all of it to be backed up, and two answers stop every build. */
const withNothingFromAndroid = config =>
  withAndroidManifest(config, change => {
    AndroidConfig.Manifest.ensureToolsAvailable(change.modResults)
    const application = AndroidConfig.Manifest.getMainApplicationOrThrow(change.modResults)
    application.$['tools:replace'] = 'android:allowBackup'
    return change
  })

const start = '    return super.application(application, didFinishLaunchingWithOptions: launchOptions)\n'
const exclusion = `    // Attachments can be fetched again.
    var attachments = URL.documentsDirectory.appending(path: "attachments", directoryHint: .isDirectory)
    try? FileManager.default.createDirectory(at: attachments, withIntermediateDirectories: true)
    var values = URLResourceValues()
    values.isExcludedFromBackup = true
    try? attachments.setResourceValues(values)

`

/** Many people have little room for backups. `LocalFileStore` holds these files. */
const withoutAttachmentsFromIphones = config =>
  withAppDelegate(config, change => {
    const {contents} = change.modResults
    if (!contents.includes(start)) throw new Error('The start of AppDelegate.swift looks different now')
    if (!contents.includes(exclusion)) {
      change.modResults.contents = contents.replace(start, () => exclusion + start)
    }
    return change
  })
