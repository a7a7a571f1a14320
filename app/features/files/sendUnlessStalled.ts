import {sendFile} from '#/platform/upload'
import type {FileAnswer, FileRequest} from '#/platform/upload/sendFile'

const longestSilence = 30_000

/**
 * The last bytes have left the program, not the device: on a poor network what the device still holds
 * takes a while, and nothing tells how far it has come.
 */
const longestEnd = 90_000

/** Sends a file; gives up when no more bytes go out. */
export async function sendUnlessStalled(
  request: Omit<FileRequest, 'signal'>,
  signal: AbortSignal | undefined,
): Promise<FileAnswer> {
  const abort = new AbortController()
  const stop = () => abort.abort()
  let timer = setTimeout(stop, longestSilence)
  let furthest = 0
  signal?.addEventListener('abort', stop)
  if (signal?.aborted) stop()
  try {
    return await sendFile({
      ...request,
      signal: abort.signal,
      onProgress(sent) {
        if (sent > furthest) {
          furthest = sent
          clearTimeout(timer)
          timer = setTimeout(stop, sent < request.file.size ? longestSilence : longestEnd)
        }
        request.onProgress(sent)
      },
    })
  } finally {
    clearTimeout(timer)
    signal?.removeEventListener('abort', stop)
  }
}
