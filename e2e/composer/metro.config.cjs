const path = require('node:path')
const {getDefaultConfig} = require('expo/metro-config')

/** Builds the program with one page more: a composer, which every kind of message will bring of its own. */
const config = getDefaultConfig(path.resolve(__dirname, '../..'))
config.resolver.resolveRequest = (context, name, platform) =>
  name === './app/main.tsx'
    ? {type: 'sourceFile', filePath: path.join(__dirname, 'main.tsx')}
    : context.resolveRequest(context, name, platform)
module.exports = config
