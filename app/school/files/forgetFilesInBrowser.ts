import {device} from '#/platform/device'
import {SessionCubit} from '#/session/SessionCubit'
import {service} from '#/shell/service'

/** Whoever uses a browser next can look into all that it keeps; on a phone nobody can. Call it when a session ends. */
export async function forgetFilesInBrowser(): Promise<void> {
  // After a change of school it is still the same person.
  if (device.type !== 'WEB' || service(SessionCubit).state.user) return
  const {LocalFileStore} = await import('#/school/files/LocalFileStore')
  await service(LocalFileStore).deleteAll()
}
