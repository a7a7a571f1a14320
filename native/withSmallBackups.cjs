const {withAppDelegate} = require('expo/config-plugins')

const start = '    return super.application(application, didFinishLaunchingWithOptions: launchOptions)\n'
const exclusion = `    // Attachments can be fetched again.
    var attachments = URL.documentsDirectory.appending(path: "attachments", directoryHint: .isDirectory)
    try? FileManager.default.createDirectory(at: attachments, withIntermediateDirectories: true)
    var values = URLResourceValues()
    values.isExcludedFromBackup = true
    try? attachments.setResourceValues(values)

`

/** Keeps an iPhone's backups, for which many have little room, free of the attachments that `LocalFileStore` holds. */
module.exports = config =>
  withAppDelegate(config, change => {
    const {contents} = change.modResults
    if (!contents.includes(start)) throw new Error('The start of AppDelegate.swift looks different now')
    if (!contents.includes(exclusion)) {
      change.modResults.contents = contents.replace(start, () => exclusion + start)
    }
    return change
  })
