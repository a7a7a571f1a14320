const expo = require('babel-preset-expo')
const forOldBrowsers = require('babel-preset-expo/build/configs/web')

/** Expo's own, without its translation of private members: the browsers that run the program know them. */
function preset(api, options) {
  const {presets, ...rest} = expo(api, {...options, transformImportMeta: true})
  return {...rest, presets: presets.filter(([one]) => one !== forOldBrowsers)}
}

module.exports = {presets: [preset]}
