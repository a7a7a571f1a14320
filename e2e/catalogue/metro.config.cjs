const path = require('node:path')
const config = require('../../metro.config.cjs')

/** Builds the program with the shared components on show: only the entry differs. */
config.resolver.resolveRequest = (context, name, platform) =>
  name === './app/main.tsx'
    ? {type: 'sourceFile', filePath: path.join(__dirname, 'main.tsx')}
    : context.resolveRequest(context, name, platform)
module.exports = config
