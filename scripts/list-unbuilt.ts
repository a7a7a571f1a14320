// npm run unbuilt: the locations whose screen is still to come.
import {unbuiltRoutes} from '#/shell/unbuiltRoutes'

console.log(unbuiltRoutes.map(({path}) => path).join('\n') || 'Every location has its screen.')
