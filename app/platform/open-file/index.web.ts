import type {BrowserFile} from '#/platform/local-files/index.web'
import type {OpenWithPlatform} from '#/platform/open-file/openWithPlatform'

/** The types that a browser shows by itself. A file of another type could be a page that runs in the program's name. */
const shown = /^(application\/pdf|text\/plain|(image\/(jpeg|png|gif|webp)|audio\/[\w-]+|video\/[\w-]+))$/

export const openWithPlatform: OpenWithPlatform = async (file, {name, mimeType}) => {
  const {blob} = file as BrowserFile
  const isShown = shown.test(mimeType)
  const address = URL.createObjectURL(blob.slice(0, blob.size, isShown ? mimeType : ''))
  // A browser opens no new window long after the tap.
  const view = isShown ? window.open(address) : null
  if (!view) Object.assign(document.createElement('a'), {href: address, download: name}).click()
  // For as long as a window shows the file, it can be saved from there.
  const timer = setInterval(() => {
    if (view && !view.closed) return
    clearInterval(timer)
    URL.revokeObjectURL(address)
  }, 60_000)
}
