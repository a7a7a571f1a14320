import {deviceFiles} from '#/platform/device-files'
import type {DeviceFile, DeviceFiles} from '#/platform/device-files/DeviceFiles'
import type {LocalFile} from '#/platform/local-files/LocalFile'
import {isMedia, mimeTypeForFileName} from '#/school/files/fileNames'
import {RecentDocumentsStore} from '#/school/files/RecentDocumentsStore'
import {reportError} from '#/shell/crashReporting'
import {service} from '#/shell/service'
import {LoadingHolder} from '#/state/LoadingHolder'

const mostFound = 100

interface DeviceDocumentsState {
  readonly documents: readonly DeviceFile[]
  /** The user has opened a folder to the program. */
  readonly hasGrantedFolders: boolean
}

/** The documents that lie on this device: those that were picked lately, and those in its folders. */
export class DeviceDocumentsCubit extends LoadingHolder<DeviceDocumentsState> {
  constructor(
    private readonly files: DeviceFiles = deviceFiles!,
    private readonly recent = service(RecentDocumentsStore),
  ) {
    super({documents: [], hasGrantedFolders: files.hasGrantedFolders})
    this.emit({documents: this.#existingRecentDocuments()})
  }

  async grantFolder(): Promise<void> {
    if (!(await this.files.grantFolder())) return
    this.emit({hasGrantedFolders: true})
    await this.loadDocuments()
  }

  /** The document in a form that can be sent; undefined when it is gone. */
  materialize(document: DeviceFile): Promise<LocalFile | undefined> {
    return this.files.materialize(document).catch(error => {
      reportError(error, 'DeviceDocumentsCubit', {operation: 'materialize'})
      return undefined
    })
  }

  loadDocuments(): Promise<void> {
    return this.load('documents', async () => {
      const found = await this.#scan()
      // A picked document is listed with the day on which it was picked.
      const recent = this.#existingRecentDocuments()
      return [...recent, ...found.filter(({uri}) => !recent.some(other => other.uri === uri))]
    })
  }

  #existingRecentDocuments(): readonly DeviceFile[] {
    return this.recent.list().flatMap(({path, filename, pickedAt}) => {
      const file = this.files.find(path, filename)
      return file ? {...file, changedAt: pickedAt.getTime()} : []
    })
  }

  async #scan(): Promise<readonly DeviceFile[]> {
    const found = new Map<string, DeviceFile>()
    for (const folder of await this.files.folders()) {
      // Not every device has every folder.
      for (const file of await this.files.listFolder(folder).catch(() => [])) {
        if (isDocument(file.name)) found.set(file.uri, file)
      }
    }
    return [...found.values()].sort((a, b) => b.changedAt - a.changedAt).slice(0, mostFound)
  }
}

function isDocument(name: string): boolean {
  const mimeType = mimeTypeForFileName(name)
  return !name.startsWith('.') && !isMedia(mimeType) && mimeType !== 'application/octet-stream'
}
