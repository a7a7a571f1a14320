// An older Node.js would end in a message that names no version.
const needed = require('../package.json').engines.node.replace('>=', '')
const present = process.versions.node
if (present.localeCompare(needed, 'en', {numeric: true}) < 0) {
  console.error(`Node.js ${needed} or newer is needed. This is ${present}.`)
  process.exit(1)
}
