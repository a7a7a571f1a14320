import type {BrowserFile} from '#/platform/local-files/index.web'
import type {OpenWithPlatform} from '#/platform/open-file/openWithPlatform'

/** What a browser shows by itself. Anything else could be a page that runs in the program's name. */
const shown = /^(application\/pdf|text\/plain|(image\/(jpeg|png|gif|webp)|audio\/[\w-]+|video\/[\w-]+))$/

export const openWithPlatform: OpenWithPlatform = async (file, {name, mimeType}) => {
  const {blob} = file as BrowserFile
  const address = URL.createObjectURL(blob.slice(0, blob.size, shown.test(mimeType) ? mimeType : ''))
  // A browser lets no new window be opened when the tap was long ago.
  if (!shown.test(mimeType) || !window.open(address)) {
    Object.assign(document.createElement('a'), {href: address, download: name}).click()
  }
  setTimeout(() => URL.revokeObjectURL(address), 60_000)
}
