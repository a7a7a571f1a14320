import {isolatedText} from '#/components/format/isolatedText'

const units = ['B', 'KB', 'MB', 'GB']

/** A file's size, such as 1.5 KB. */
export function formatByteSize(bytes: number): string {
  let size = bytes
  let unit = 0
  while (size >= 1024 && unit < units.length - 1) {
    size /= 1024
    unit++
  }
  return isolatedText(`${unit === 0 ? size : size.toFixed(1)} ${units[unit]}`)
}
