import {registerRootComponent} from 'expo'
import {StartView} from '#/shell/StartView'
import {start} from '#/shell/start'

registerRootComponent(() => <StartView start={start} />)
