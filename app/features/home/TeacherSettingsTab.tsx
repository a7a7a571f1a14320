import {ServiceSections} from '#/features/home/ServiceSections'
import {teacherServices} from '#/features/home/teacherServices'
import {useSession} from '#/session/useSession'

export const TeacherSettingsTab = () => <ServiceSections sections={teacherServices(useSession())} />
