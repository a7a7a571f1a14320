const path = require('node:path')
const {getDefaultConfig} = require('expo/metro-config')

const config = getDefaultConfig(__dirname)

config.resolver.assetExts.push('woff2')

// The address of the school service is built in: what was built for another one is of no use.
const settings = Object.entries(process.env).filter(([name]) => name.startsWith('EXPO_PUBLIC_'))
config.cacheVersion += JSON.stringify(settings.sort())

// Arabic as it is: written as \u0627 and the like, every letter takes six bytes in place of two.
config.transformer.minifierConfig.output.ascii_only = false

config.transformer.asyncRequireModulePath = path.resolve(
  __dirname,
  'app/platform/program-parts/importPart.cjs',
)

// Crash reports name the state holder that failed.
config.transformer.minifierConfig.keep_classnames = /(Bloc|Cubit)$/

// Tests and benches build other entries exactly as the program is built.
const entry = process.env.PROGRAM_ENTRY
if (entry) {
  config.resolver.resolveRequest = (context, name, platform) =>
    name === './app/main.tsx'
      ? {type: 'sourceFile', filePath: path.resolve(__dirname, entry)}
      : context.resolveRequest(context, name, platform)
}

module.exports = config
