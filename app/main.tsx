import {registerRootComponent} from 'expo'
import {resumeDownloadsUnseen} from '#/features/files/resumeDownloads'
import {backgroundWork} from '#/platform/background-work'
import {StartView} from '#/shell/StartView'
import {start} from '#/shell/start'

backgroundWork.define(resumeDownloadsUnseen)
registerRootComponent(() => <StartView start={start} />)
