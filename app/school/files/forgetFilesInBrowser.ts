import {device} from '#/platform/device'
import {openFolder} from '#/platform/file-folder'
import {clearLocalFileIndex} from '#/school/files/localFileIndex'
import {SessionCubit} from '#/session/SessionCubit'
import {service} from '#/shell/service'

/**
 * The next user of a browser can look into all that it keeps; on a phone nobody can. After a change of school it is
 * still the same person.
 */
export const mustForgetFiles = (): boolean => device.type === 'WEB' && !service(SessionCubit).state.user

/** Call it when a session ends. It needs no other part of the program: there may be no network to fetch one. */
export async function forgetFilesInBrowser(): Promise<void> {
  if (!mustForgetFiles()) return
  clearLocalFileIndex().catch(() => {})
  for (const folder of ['attachments', 'video_stills'].map(name => openFolder(name))) {
    for (const {name} of await folder.list()) await folder.remove(name)
  }
}
