import {execFileSync} from 'node:child_process'
import {existsSync, readFileSync} from 'node:fs'
import path from 'node:path'
import {channels} from '#/platform/notifications/channels'

// Phones know an installed program by this name: with another one, the new version would stand beside the old.
const packageName = 'app.sudrin.staff'

const {expo} = JSON.parse(readFileSync('app.json', 'utf8'))
const manifest = readManifest('android/app/src/main')
const buildFile = readFileSync('android/app/build.gradle', 'utf8')

const libraries = libraryFolders()
const wanted = new Set<string>(expo.android.permissions.map(withPrefix))
const refused = new Set(manifest.permissions.filter(tag => tag.includes('tools:node="remove"')).map(nameOf))
const asked = new Map(
  [...libraries.map(readManifest), manifest]
    .flatMap(({folder, permissions}) => permissions.map(tag => [nameOf(tag), folder] as const))
    .filter(([name]) => !refused.has(name)),
)

const problems = [
  !buildFile.includes(`applicationId '${packageName}'`) && `The package is not named ${packageName}.`,
  !buildFile.includes('? signingConfigs.release') &&
    'No store would take a release: it is signed for debugging.',
  !manifest.text.includes('android:supportsRtl="true"') && 'Right to left is not supported.',
  !manifest.text.includes('android:allowBackup="false"') && 'Backups would hold what the program stores.',
  !manifest.text.includes('tools:replace="android:allowBackup"') &&
    'No version can be built: a library wants its data in backups.',
  !manifest.text.includes('android:glEsVersion="0x00030000" tools:node="remove"') &&
    'Stores would not offer the program to phones that cannot draw maps.',
  !manifest.text.includes('android:taskAffinity=""') &&
    'On old phones another program could lay its own sign-in page over this one.',
  !manifest.text.includes('android:usesCleartextTraffic="false"') &&
    'Old phones would send passwords unencrypted.',
  // These rules would win over those of native/phone.
  manifest.text.includes('android:dataExtractionRules') &&
    'A new phone would get a part of what the program stores.',
  readFileSync('android/app/src/main/res/values-b+ar/strings.xml', 'utf8').includes('UsageDescription') &&
    'No release can be built with texts that only iPhones use. Put them under "ios" in "locales" of app.json.',
  ...[...asked]
    .filter(([name]) => !wanted.has(name))
    .map(
      ([name, folder]) =>
        `${folder} asks for ${name}. List it in app.json: "permissions" or "blockedPermissions".`,
    ),
  ...[...wanted].filter(name => !asked.has(name)).map(name => `${name} is wanted but not asked for.`),
  ...channels
    .flatMap(channel => ('sound' in channel ? channel.sound : []))
    .filter(sound => !existsSync(`android/app/src/main/res/raw/${sound}.wav`))
    .map(sound => `The sound ${sound} is missing. List it in app.json, at "expo-notifications".`),
  !manifest.text.includes('".SchoolNotificationsService"') &&
    'Without SchoolNotificationsService each message is shown twice.',
  !libraries.includes('native/phone/android/src/main') &&
    'Without native/phone no trip is tracked while the screen is off.',
].filter(problem => problem !== false)

console.log(
  problems.length ? problems.join('\n') : `The Android manifest is right: ${[...wanted].join(', ')}.`,
)
process.exitCode = problems.length ? 1 : 0

function readManifest(folder: string) {
  const file = path.join(folder, 'AndroidManifest.xml')
  const text = existsSync(file) ? readFileSync(file, 'utf8').replace(/<!--.*?-->/gs, '') : ''
  return {folder, text, permissions: text.match(/<uses-permission[^>]*>/g) ?? []}
}

/** What a phone gets is merged from the program's manifest and those of the libraries built into it. */
function libraryFolders(): string[] {
  const list = (command: string) => {
    const args = ['node_modules/expo-modules-autolinking/bin/expo-modules-autolinking.js', command]
    return JSON.parse(
      execFileSync(process.execPath, [...args, '--platform', 'android', '--json'], {encoding: 'utf8'}),
    )
  }
  const modules: {projects?: {sourceDir: string}[]}[] = list('resolve').modules
  const libraries: {platforms: {android?: {sourceDir: string}}}[] = Object.values(
    list('react-native-config').dependencies,
  )
  return [
    ...modules.flatMap(({projects = []}) => projects.map(({sourceDir}) => sourceDir)),
    ...libraries.flatMap(({platforms: {android}}) => (android ? [android.sourceDir] : [])),
  ].map(sourceDir => path.relative('.', path.join(sourceDir, 'src', 'main')))
}

function nameOf(tag: string) {
  return tag.match(/android:name="([^"]+)"/)?.[1] ?? tag
}

function withPrefix(name: string) {
  return name.includes('.') ? name : `android.permission.${name}`
}
