import type {BrowserFile} from '#/platform/local-files/index.web'
import type {OpenWithPlatform} from '#/platform/open-file/openWithPlatform'

/** What a browser shows by itself. Anything else could be a page that runs in the program's name. */
const shown = /^(application\/pdf|text\/plain|(image\/(jpeg|png|gif|webp)|audio\/[\w-]+|video\/[\w-]+))$/

export const openWithPlatform: OpenWithPlatform = async (file, {name, mimeType}) => {
  const {blob} = file as BrowserFile
  const isShown = shown.test(mimeType)
  const address = URL.createObjectURL(blob.slice(0, blob.size, isShown ? mimeType : ''))
  // A browser lets no new window be opened when the tap was long ago.
  const view = isShown ? window.open(address) : null
  if (!view) Object.assign(document.createElement('a'), {href: address, download: name}).click()
  // For as long as a window shows the file, it can be saved from there.
  const timer = setInterval(() => {
    if (view && !view.closed) return
    clearInterval(timer)
    URL.revokeObjectURL(address)
  }, 60_000)
}
