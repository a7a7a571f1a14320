import {AdaptiveNavigationScaffold} from '#/features/home/AdaptiveNavigationScaffold'
import {teacherTabs} from '#/features/home/navigationTabs'
import {useSession} from '#/session/useSession'
import type {TabFrameProps} from '#/shell/router/Route'

export const TeacherNavigationScaffold = (props: TabFrameProps) => (
  <AdaptiveNavigationScaffold tabs={teacherTabs(useSession())} {...props} />
)
