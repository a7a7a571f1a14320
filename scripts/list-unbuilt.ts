// npm run unbuilt: the locations whose screen is still to come.
import {unbuiltPaths} from '#/shell/routeTable'

console.log(unbuiltPaths.join('\n') || 'Every location has its screen.')
