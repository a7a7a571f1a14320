import type {Ids} from '#/shell/router/readExtra'
import {service} from '#/shell/service'

/** For pages that are opened with somebody's account: finds the account again after a reload. */
export async function findUser({id}: Ids) {
  const {UsersRepository} = await import('#/school/users/UsersRepository')
  return service(UsersRepository).getSchoolUser(id!)
}
