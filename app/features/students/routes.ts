import type {StudentsListExtra} from '#/features/students/StudentsListScreen'
import {findStudent} from '#/school/students/findStudent'
import type {ParentLink, StudentSummary} from '#/school/students/records'
import {route} from '#/shell/router/Route'
import {recordIn} from '#/shell/router/readExtra'

declare module '#/shell/router/Pages' {
  interface Pages {
    '/supervisor/students': StudentsListExtra | undefined
    '/supervisor/students-tab': undefined
    '/supervisor/students/detail': StudentSummary
    '/supervisor/students/data': StudentSummary
    '/supervisor/students/subjects': StudentSummary
    '/supervisor/students/medical': StudentSummary
    '/supervisor/students/parents': StudentSummary
    '/supervisor/students/parents/detail': ParentLink
    '/supervisor/students/emergency-contacts': StudentSummary
  }
}

const ofStudent = {
  read: recordIn<StudentSummary>,
  without: '/supervisor/students-tab',
  again: findStudent,
} as const

export const routes = [
  route({
    path: '/supervisor/students',
    screen: async () => (await import('#/features/students/StudentsListScreen')).StudentsListScreen,
    read: recordIn<StudentsListExtra>,
  }),
  route({
    path: '/supervisor/students-tab',
    screen: async () => (await import('#/features/students/StudentsHubScreen')).StudentsHubScreen,
  }),
  route({
    path: '/supervisor/students/detail',
    screen: async () => (await import('#/features/students/StudentProfileHub')).StudentProfileHub,
    ...ofStudent,
  }),
  route({
    path: '/supervisor/students/data',
    screen: async () => (await import('#/features/students/StudentDataView')).StudentDataView,
    ...ofStudent,
  }),
  route({
    path: '/supervisor/students/subjects',
    screen: async () => (await import('#/features/students/StudentSubjectsView')).StudentSubjectsView,
    ...ofStudent,
  }),
  route({
    path: '/supervisor/students/medical',
    screen: async () => (await import('#/features/students/MedicalNotesScreen')).MedicalNotesScreen,
    ...ofStudent,
  }),
  route({
    path: '/supervisor/students/parents',
    screen: async () => (await import('#/features/students/ParentsOfStudentScreen')).ParentsOfStudentScreen,
    ...ofStudent,
  }),
  route({
    path: '/supervisor/students/parents/detail',
    screen: async () => (await import('#/features/students/ParentDetailScreen')).ParentDetailScreen,
    read: recordIn,
    without: '/supervisor/students-tab',
  }),
  route({
    path: '/supervisor/students/emergency-contacts',
    screen: async () => (await import('#/features/students/EmergencyContactsScreen')).EmergencyContactsScreen,
    ...ofStudent,
  }),
]
