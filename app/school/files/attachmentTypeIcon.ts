import type {IconShape} from '#/components/Icon'
import {articleIcon} from '#/icons/articleIcon'
import {fileIcon} from '#/icons/fileIcon'
import {filePdfIcon} from '#/icons/filePdfIcon'
import {fileTextIcon} from '#/icons/fileTextIcon'
import {imageIcon} from '#/icons/imageIcon'
import {playCircleIcon} from '#/icons/playCircleIcon'
import {presentationChartIcon} from '#/icons/presentationChartIcon'
import {tableIcon} from '#/icons/tableIcon'
import {isPhoto, isVideo} from '#/school/files/fileNames'

interface TypeIcon {
  readonly icon: IconShape
  /** Empty where the icon is enough. */
  readonly label: string
}

const word = {icon: fileTextIcon, label: 'DOC'}
const sheet = {icon: tableIcon, label: 'XLS'}
const slides = {icon: presentationChartIcon, label: 'PPT'}

const office = 'application/vnd.openxmlformats-officedocument'

const documents = new Map<string, TypeIcon>([
  ['application/pdf', {icon: filePdfIcon, label: 'PDF'}],
  ['application/msword', word],
  [`${office}.wordprocessingml.document`, word],
  ['application/vnd.ms-excel', sheet],
  [`${office}.spreadsheetml.sheet`, sheet],
  ['application/vnd.ms-powerpoint', slides],
  [`${office}.presentationml.presentation`, slides],
  ['text/plain', {icon: articleIcon, label: 'TXT'}],
])

/** The icon and label of a file of this type. */
export function attachmentTypeIcon(mimeType: string, name: string): TypeIcon {
  if (isVideo(mimeType)) return {icon: playCircleIcon, label: ''}
  if (isPhoto(mimeType)) return {icon: imageIcon, label: ''}
  return documents.get(mimeType) ?? {icon: fileIcon, label: shortExtensionLabel(name)}
}

const shortExtensionLabel = (name: string) => name.match(/\.([^.]{1,4})$/)?.[1]?.toUpperCase() ?? ''
