import {AdaptiveNavigationScaffold} from '#/features/home/AdaptiveNavigationScaffold'
import {supervisorTabs} from '#/features/home/navigationTabs'
import {useSession} from '#/session/useSession'
import type {TabFrameProps} from '#/shell/router/Route'

/** The home of supervisors and drivers. */
export const MainNavigationScaffold = (props: TabFrameProps) => (
  <AdaptiveNavigationScaffold tabs={supervisorTabs(useSession())} {...props} />
)
