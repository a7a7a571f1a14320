const {withAppBuildGradle, withProjectBuildGradle} = require('expo/config-plugins')

/** Adds to the Gradle project who signs a release, and against which Android every library is compiled. */
module.exports = config => withReleaseSigning(withOneAndroid(config))

// Read when a release is built: no password gets into the project.
const signing = `    signingConfigs {
        release {
            if (System.getenv('RELEASE_KEYSTORE')) {
                storeFile rootDir.parentFile.toPath().resolve(System.getenv('RELEASE_KEYSTORE')).toFile()
                storePassword System.getenv('RELEASE_KEYSTORE_PASSWORD')
                keyAlias System.getenv('RELEASE_KEY_ALIAS') ?: 'release'
                keyPassword System.getenv('RELEASE_KEY_PASSWORD') ?: System.getenv('RELEASE_KEYSTORE_PASSWORD')
            }
        }
`
const debugSigning = 'signingConfig signingConfigs.debug'
const chosenSigning = `signingConfig System.getenv('RELEASE_KEYSTORE') ? signingConfigs.release : signingConfigs.debug`

const withReleaseSigning = config =>
  withAppBuildGradle(config, change => {
    const {contents} = change.modResults
    if (contents.includes(chosenSigning)) return change
    const [before, release] = contents.split(/(?<=\n {8}release \{\n)/)
    if (!before.includes('    signingConfigs {\n') || !release?.includes(debugSigning))
      throw new Error('The way in which Android releases are signed looks different now')
    change.modResults.contents =
      before.replace('    signingConfigs {\n', () => signing) +
      release.replace(debugSigning, () => chosenSigning)
    return change
  })

// react-native-nfc-manager reads this name, and would be compiled against an older Android than all others without it.
const oneAndroid = 'ext.compileSdk = ext.compileSdkVersion\n'

const withOneAndroid = config =>
  withProjectBuildGradle(config, change => {
    const {modResults} = change
    const root = 'apply plugin: "expo-root-project"\n'
    if (!modResults.contents.includes(root)) throw new Error('The Android project looks different now')
    if (!modResults.contents.includes(oneAndroid))
      modResults.contents = modResults.contents.replace(root, () => root + oneAndroid)
    return change
  })
