import {readUnfinishedDownloads} from '#/features/files/unfinishedDownloads'
import {preferences} from '#/platform/preferences'
import {ClientMetadataService} from '#/session/ClientMetadataService'
import {service} from '#/shell/service'

/** What the user was waiting for when the program ended goes on by itself. Resolves when it has come to an end. */
export async function resumeDownloads(): Promise<void> {
  const requests = readUnfinishedDownloads()
  if (requests.length === 0) return
  const {LocalFileStore} = await import('#/features/files/LocalFileStore')
  await Promise.allSettled(requests.map(request => service(LocalFileStore).download(request)))
}

/** The same while nobody sees the program: the system has loaded it for this alone. */
export async function resumeDownloadsUnseen(): Promise<void> {
  await preferences.load()
  await service(ClientMetadataService).load()
  await resumeDownloads()
}
