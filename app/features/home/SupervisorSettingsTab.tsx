import {HomeUserCard} from '#/features/home/HomeUserCard'
import {supervisorTabs} from '#/features/home/navigationTabs'
import {ServiceSections} from '#/features/home/ServiceSections'
import {supervisorServices} from '#/features/home/supervisorServices'
import {useSession} from '#/session/useSession'

export function SupervisorSettingsTab() {
  const session = useSession()
  const hasHome = supervisorTabs(session).some(({path}) => path === '/supervisor/home')
  return (
    <ServiceSections sections={supervisorServices(session)}>
      {/* Drivers have no other page that shows them the way to their menu. */}
      {hasHome ? null : <HomeUserCard />}
    </ServiceSections>
  )
}
