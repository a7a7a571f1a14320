import type {BrowserFile} from '#/platform/local-files/index.web'
import type {SendFile} from '#/platform/upload/sendFile'

/** `fetch` cannot tell how far an upload has come. */
export const sendFile: SendFile = ({address, file, mimeType, onProgress, signal}) =>
  new Promise((resolve, reject) => {
    const request = new XMLHttpRequest()
    const stop = () => request.abort()
    request.open('PUT', address)
    request.setRequestHeader('Content-Type', mimeType)
    // Firefox would take an empty answer for broken XML, and write the signed address on its console.
    request.responseType = 'text'
    request.upload.onprogress = ({loaded}) => onProgress(loaded)
    request.onload = () => resolve({status: request.status, body: request.responseText})
    request.onerror = () => reject(new Error('Network request failed'))
    request.onabort = () => reject(signal.reason)
    request.onloadend = () => signal.removeEventListener('abort', stop)
    signal.addEventListener('abort', stop)
    if (signal.aborted) reject(signal.reason)
    else request.send((file as BrowserFile).blob)
  })
