import {device} from '#/platform/device'
import {launchScreen} from '#/platform/launch-screen'
import {StartView} from '#/shell/StartView'
import {start} from '#/shell/start'

// By its own path, since the package's index brings along what only phones have.
const {default: registerRootComponent} = require('expo/src/launch/registerRootComponent')

launchScreen.hold()
// Written so that the bundler leaves it out for browsers.
if (process.env.EXPO_OS !== 'web') require('#/shell/defineUnseenWork').defineUnseenWork()
// A phone may load the program for that alone. A browser always shows it, and begins before there is a view.
const begun = device.type === 'WEB' ? start() : undefined
registerRootComponent(() => <StartView begun={begun} />)
