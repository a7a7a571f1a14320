const mimeTypes: {readonly [extension: string]: string} = {
  jpg: 'image/jpeg',
  jpeg: 'image/jpeg',
  jfif: 'image/jpeg',
  png: 'image/png',
  gif: 'image/gif',
  webp: 'image/webp',
  heic: 'image/heic',
  pdf: 'application/pdf',
  doc: 'application/msword',
  docx: 'application/vnd.openxmlformats-officedocument.wordprocessingml.document',
  xls: 'application/vnd.ms-excel',
  xlsx: 'application/vnd.openxmlformats-officedocument.spreadsheetml.sheet',
  ppt: 'application/vnd.ms-powerpoint',
  pptx: 'application/vnd.openxmlformats-officedocument.presentationml.presentation',
  txt: 'text/plain',
  csv: 'text/csv',
  mp4: 'video/mp4',
  m4v: 'video/mp4',
  mov: 'video/quicktime',
  webm: 'video/webm',
  '3gp': 'video/3gpp',
  mp3: 'audio/mpeg',
}

export function mimeTypeForFileName(name: string): string {
  const extension = name.slice(name.lastIndexOf('.') + 1).toLowerCase()
  return Object.hasOwn(mimeTypes, extension) ? mimeTypes[extension]! : 'application/octet-stream'
}

export const isPhoto = (mimeType: string): boolean => mimeType.startsWith('image/')
export const isVideo = (mimeType: string): boolean => mimeType.startsWith('video/')
export const isMedia = (mimeType: string): boolean => isPhoto(mimeType) || isVideo(mimeType)

/** A dot at the start belongs to the name. */
export function replaceFileExtension(name: string, extension: string): string {
  const dot = name.lastIndexOf('.')
  return `${dot > 0 ? name.slice(0, dot) : name}.${extension}`
}

const fileExtensionPattern = /\.[a-z0-9]{1,5}$/i

const extensionOf = (name: string) => name.match(fileExtensionPattern)?.[0] ?? ''

const isKnown = (extension: string) => Object.hasOwn(mimeTypes, extension.slice(1).toLowerCase())

/** Folders count bytes, and an Arabic letter has two. */
const longestName = 255

/** The name to save a file under: its own, as far as a folder takes it, else its name on this device. */
export function sanitizeFileName(displayName: string, path: string): string {
  const fallback = path.split(/[\\/]/).at(-1)!
  const name = displayName.trim().replace(/[\\/:*?"<>|\p{Cc}]/gu, '-')
  // Dots alone would name a folder.
  if (/^\.*$/.test(name)) return fallback
  const [own, stored] = [extensionOf(name), extensionOf(fallback)]
  // "12.5.2026" may be a photo's name, without an ending.
  const isOwn = own !== '' && (isKnown(own) || !isMedia(mimeTypeForFileName(fallback)))
  const [stem, extension] = isOwn ? [name.slice(0, -own.length), own] : [name, stored]
  return cutToBytes(stem, longestName - extension.length) + extension
}

function cutToBytes(text: string, most: number): string {
  let room = most
  const letters: string[] = []
  for (const letter of text) {
    room -= new TextEncoder().encode(letter).length
    if (room < 0) break
    letters.push(letter)
  }
  return letters.join('')
}
