import {resumeDownloadsUnseen} from '#/features/files/resumeDownloads'
import {backgroundWork} from '#/platform/background-work'
import {StartView} from '#/shell/StartView'

// By its own path, since the package's index brings along what only phones have.
const {default: registerRootComponent} = require('expo/src/launch/registerRootComponent')

backgroundWork.define(resumeDownloadsUnseen)
registerRootComponent(StartView)
