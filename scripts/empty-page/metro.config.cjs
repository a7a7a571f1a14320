const path = require('node:path')
const config = require('../../metro.config.cjs')

/** Builds an empty page exactly as the program is built: only the entry differs. */
config.resolver.resolveRequest = (context, name, platform) =>
  name === './app/main.tsx'
    ? {type: 'sourceFile', filePath: path.join(__dirname, 'EmptyPage.tsx')}
    : context.resolveRequest(context, name, platform)
module.exports = config
