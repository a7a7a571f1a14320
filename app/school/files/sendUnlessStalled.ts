import {sendFile} from '#/platform/upload'
import type {FileAnswer, FileRequest} from '#/platform/upload/sendFile'
import {overNetwork} from '#/session/fetchText'

/**
 * In milliseconds. The device takes up to a few megabytes from the program at once, and on a slow line, of 4 bytes in a
 * millisecond, nothing tells for minutes how many have left it. A connection that has ended says so by itself.
 */
const longestSilence = (sent: number) => Math.min(30_000 + sent / 4, 10 * 60_000)

/** Sends a file; gives up when no more bytes go out. */
export async function sendUnlessStalled(
  request: Omit<FileRequest, 'signal'>,
  signal: AbortSignal | undefined,
): Promise<FileAnswer> {
  const abort = new AbortController()
  const stop = () => abort.abort()
  let timer = setTimeout(stop, longestSilence(0))
  let furthest = 0
  signal?.addEventListener('abort', stop)
  if (signal?.aborted) stop()
  try {
    const sending = sendFile({
      ...request,
      signal: abort.signal,
      onProgress(sent) {
        if (sent > furthest) {
          furthest = sent
          clearTimeout(timer)
          timer = setTimeout(stop, longestSilence(sent))
        }
        request.onProgress(sent)
      },
    })
    return await overNetwork(sending)
  } finally {
    clearTimeout(timer)
    signal?.removeEventListener('abort', stop)
  }
}
