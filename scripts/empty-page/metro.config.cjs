const path = require('node:path')
const {getDefaultConfig} = require('expo/metro-config')

/** Builds an empty page exactly as the program is built: only the entry differs. */
const config = getDefaultConfig(path.resolve(__dirname, '../..'))
config.resolver.resolveRequest = (context, name, platform) =>
  name === './app/main.tsx'
    ? {type: 'sourceFile', filePath: path.join(__dirname, 'EmptyPage.tsx')}
    : context.resolveRequest(context, name, platform)
module.exports = config
