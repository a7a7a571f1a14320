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
      {/* Drivers have no other page with the card that opens their menu. */}
      {hasHome ? null : <HomeUserCard />}
    </ServiceSections>
  )
}
