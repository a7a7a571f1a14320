import type {NewSubjectPlace} from '#/features/subjects/SubjectFormScreen'
import type {SubjectItem} from '#/school/subjects/SubjectItem'
import {route} from '#/shell/router/Route'
import {type Ids, recordIn} from '#/shell/router/readExtra'
import {service} from '#/shell/service'

declare module '#/shell/router/Pages' {
  interface Pages {
    '/supervisor/subjects': {readonly gradeId?: string | undefined} | undefined
    '/supervisor/subjects/create': NewSubjectPlace | undefined
    '/supervisor/subjects/edit': SubjectItem
    '/supervisor/subjects/books': Pick<SubjectItem, 'id' | 'name'>
  }
}

async function findSubject({id}: Ids) {
  const {SubjectsRepository} = await import('#/school/subjects/SubjectsRepository')
  return service(SubjectsRepository).getSubject(id!)
}

export const routes = [
  route({
    path: '/supervisor/subjects',
    screen: async () => (await import('#/features/subjects/SubjectsScreen')).SubjectsScreen,
    read: extra => recordIn<{gradeId?: string}>(extra),
    again: 'ids',
  }),
  route({
    path: '/supervisor/subjects/create',
    screen: async () => (await import('#/features/subjects/SubjectFormScreen')).SubjectCreateScreen,
    read: recordIn<NewSubjectPlace>,
  }),
  route({
    path: '/supervisor/subjects/edit',
    screen: async () => (await import('#/features/subjects/SubjectFormScreen')).SubjectEditScreen,
    read: extra => recordIn<SubjectItem>(extra),
    without: '/supervisor/subjects',
    again: findSubject,
  }),
  route({
    path: '/supervisor/subjects/books',
    screen: async () => (await import('#/features/subjects/SubjectBooksScreen')).SubjectBooksScreen,
    read: extra => recordIn<Pick<SubjectItem, 'id' | 'name'>>(extra),
    without: '/supervisor/subjects',
    again: findSubject,
  }),
]
