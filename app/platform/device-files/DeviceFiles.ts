import type {LocalFile} from '#/platform/local-files/LocalFile'

export interface DeviceFile extends LocalFile {
  /** In milliseconds. */
  readonly changedAt: number
}

/** The device's own folders, as far as the program may look into them. */
export interface DeviceFiles {
  /** The folders in which people keep documents. Asks for the user's leave where the system wants that. */
  folders(): Promise<readonly string[]>
  /** The files of a folder, without those of folders in it; only the first of very many. */
  listFolder(folder: string): Promise<readonly DeviceFile[]>
  readonly hasGrantedFolders: boolean
  /** Lets the user open a folder to the program, for good. False when the user turns back. */
  grantFolder(): Promise<boolean>
  /** The file as it is now; undefined when it is gone. */
  find(uri: string, name: string): DeviceFile | undefined
  /** The file in a form that can be read for as long as it takes to send it. */
  materialize(file: DeviceFile): Promise<LocalFile | undefined>
}
