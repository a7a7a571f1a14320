import type {SchoolUserRecord} from '#/school/users/records'
import {type SchoolUsersFilter, UsersRepository} from '#/school/users/UsersRepository'
import {service} from '#/shell/service'
import {type ListPage, noPages} from '#/state/ListPage'
import {LoadingHolder} from '#/state/LoadingHolder'

/** The people whom a search among the school's accounts finds. */
export class UserSearchBloc extends LoadingHolder<{readonly users: ListPage<SchoolUserRecord>}> {
  constructor(private readonly repository = service(UsersRepository)) {
    super({users: noPages})
  }

  searchUsers(filter: SchoolUsersFilter) {
    return this.loadPages(
      'users',
      (...page) => this.repository.listSchoolUsers(filter, ...page),
      filter.roles?.join(),
    )
  }
}
