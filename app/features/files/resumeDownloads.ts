import {readUnfinishedDownloads} from '#/features/files/unfinishedDownloads'
import {preferences} from '#/platform/preferences'
import {ClientMetadataService} from '#/session/ClientMetadataService'
import {service} from '#/shell/service'

/** What was on its way when the program ended goes on by itself. Resolves when all that the user waits for has come. */
export async function resumeDownloads(): Promise<void> {
  const unfinished = readUnfinishedDownloads()
  if (unfinished.length === 0) return
  const {LocalFileStore} = await import('#/features/files/LocalFileStore')
  const store = service(LocalFileStore)
  await store.open()
  const awaited = unfinished.filter(({priority}) => priority === 'user')
  await Promise.allSettled(
    awaited.map(({request, priority, origin}) => store.download(request, priority, origin)),
  )
}

/** The same while nobody sees the program: the system has loaded it for this alone. */
export async function resumeDownloadsUnseen(): Promise<void> {
  await preferences.load()
  await service(ClientMetadataService).load()
  await resumeDownloads()
}
