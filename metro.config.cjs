const {getDefaultConfig} = require('expo/metro-config')

const config = getDefaultConfig(__dirname)
// Arabic as it is: written as \u0627 and the like, every letter takes six bytes in place of two.
config.transformer.minifierConfig.output.ascii_only = false
module.exports = config
