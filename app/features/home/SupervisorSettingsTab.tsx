import {ServiceSections} from '#/features/home/ServiceSections'
import {supervisorServices} from '#/features/home/supervisorServices'
import {useSession} from '#/session/useSession'

export const SupervisorSettingsTab = () => <ServiceSections sections={supervisorServices(useSession())} />
