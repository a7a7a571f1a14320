/*
 * Puts one function on the page's global object, where code outside this module can call it. It
 * uploads a blob of zeros once, then returns ways to repeat the upload and to download that first
 * file, through the program's services or with plain fetch. All of them share the blob and the
 * first file's id.
 */
import {BrowserFile} from '#/platform/local-files/index.web'
import {preferences} from '#/platform/preferences'
import {AttachmentUploadService} from '#/school/files/AttachmentUploadService'
import {FileApiClient} from '#/school/files/FileApiClient'
import {LocalFileStore} from '#/school/files/LocalFileStore'
import {service} from '#/shell/service'

const filename = 'video.mp4'
const mimeType = 'video/mp4'

/** The program's ways for files, without its pages, and the barest ones for the same bytes. */
async function prepareTransfers(size: number) {
  await preferences.load()
  const api = service(FileApiClient)
  const store = service(LocalFileStore)
  const video = new Blob([new Uint8Array(size)])
  const upload = () =>
    service(AttachmentUploadService).uploadFile(new BrowserFile(video, filename), {limit: size})
  // Later uploads leave this id as it is, so downloads keep to the first file.
  const fileId = await upload()
  return {
    upload,
    async bareUpload() {
      const file = {filename, mime_type: mimeType, size_bytes: size}
      const {upload_url} = await api.requestUploadUrl(file)
      await fetch(upload_url, {method: 'PUT', body: video})
    },
    download: () => store.download({fileId, filename, mimeType}),
    /** So that it is downloaded again. */
    forget: () => store.remove(fileId),
    async bareDownload() {
      const response = await fetch(await api.fetchDownloadUrl(fileId), {cache: 'no-store'})
      const reader = response.body!.getReader()
      // Reads to the end but keeps no chunk.
      while (!(await reader.read()).done);
    },
  }
}

export type Transfers = Awaited<ReturnType<typeof prepareTransfers>>

Object.assign(globalThis, {prepareTransfers})
