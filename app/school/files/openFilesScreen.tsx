import {openSheet} from '#/components/floating/openSheet'
import {deviceFiles} from '#/platform/device-files'
import type {AttachmentPick} from '#/school/files/AttachmentSourceSheet'
import {FilesScreen} from '#/school/files/FilesScreen'
import {pickDocuments} from '#/school/files/pickDocuments'
import type {PageScope} from '#/state/useHolder'

/** Lets the user choose a document: from a list of those on the device, where the program may look for them. */
export const openFilesScreen = (page: PageScope, limit: number): Promise<AttachmentPick | undefined> =>
  deviceFiles
    ? openSheet<AttachmentPick>(page, close => <FilesScreen limit={limit} onPick={close} />)
    : pickDocuments()
