import {preferences} from '#/platform/preferences'
import {readUnfinishedDownloads} from '#/school/files/unfinishedDownloads'
import {SecureTokenStore} from '#/session/SecureTokenStore'
import {SessionCubit} from '#/session/SessionCubit'
import {service} from '#/shell/service'

/** Goes on with downloads of the last run. Resolves when all files have come that the user waits for. */
export async function resumeDownloads(): Promise<void> {
  if (!service(SessionCubit).state.user || readUnfinishedDownloads().length === 0) return
  const {LocalFileStore} = await import('#/school/files/LocalFileStore')
  await service(LocalFileStore).resume()
}

/** The same while nobody sees the program: the system has loaded it for this alone. */
export async function resumeDownloadsUnseen(): Promise<void> {
  await preferences.load()
  if (!(await service(SecureTokenStore).read())) return
  const session = service(SessionCubit)
  if (!session.state.user) session.restoreRoleContext()
  await resumeDownloads()
}
