/*
 * Downloads one file over as many requests as it takes, adding to a part file whose size is the
 * only record of how far it got. Each round of the main loop reads that size, asks for the bytes
 * from there on, and checks status, range and tag before a byte is appended. Errors decide what
 * comes next: some end the transfer, some start the next round at once, the rest cost a pause and
 * count as failures. Large files may be left to the system, with the loop as the way back. A stop
 * can come at any moment and breaks into every timed wait.
 */
import type {DownloadListener} from '#/platform/background-downloads/BackgroundDownloads'
import {connectivity as deviceConnectivity} from '#/platform/connectivity'
import {StorageException} from '#/platform/file-folder/FileFolder'
import {streamingFetch} from '#/platform/streaming-fetch'
import {type BackgroundTransfer, DownloadHurriedException} from '#/school/files/BackgroundTransfer'
import {
  AttachmentDownloadException,
  DownloadCancelledException,
  DownloadPausedException,
} from '#/school/files/downloadFailures'
import {presignedUrlExpired} from '#/school/files/FileUrlCache'
import type {PartFile} from '#/school/files/PartFile'
import {overNetwork} from '#/session/fetchText'
import {withTimeLimit} from '#/session/withTimeLimit'

type DownloadPhase = 'queued' | 'connecting' | 'receiving' | 'retrying' | 'waitingForNetwork'

/**
 * Received counts from the start of the file, including bytes from earlier attempts. Total is
 * undefined until a size is known.
 */
export interface DownloadProgress {
  readonly phase: DownloadPhase
  readonly received: number
  readonly total: number | undefined
}

const secondsToAnswer = 20
/**
 * Applies to each read anew, so a slow download may take as long as it likes while bytes keep
 * coming.
 */
const longestSilence = 30
/**
 * When this has passed, an attempt is made even if the device still reports no network.
 */
const longestOffline = 600
/** In seconds, after each attempt that failed; the last one repeats. */
const pauses = [2, 4, 8, 15, 30]
/**
 * Counted in a row: an attempt that brings enough bytes sets the count back to zero.
 */
const mostFailures = 6
/** An attempt that brings fewer bytes counts as failed. */
const worthwhileBytes = 64 * 1024
/**
 * In milliseconds.
 */
const reportInterval = 150
/** In bytes: a smaller file is here before the system has begun, and needs no notification. */
const worthHandingOver = 1024 * 1024

interface TransferOptions {
  readonly part: PartFile
  readonly findAddress: (signal: AbortSignal) => Promise<string>
  readonly expectedSize?: number | undefined
  readonly onProgress: (progress: DownloadProgress) => void
  /** Whether the program may use the present connection. */
  readonly isAllowed?: () => boolean
  /** Fetches large files, where the system does that for a program. */
  readonly background?: BackgroundTransfer | undefined
}

interface Place {
  readonly start: number
  readonly total: number | undefined
}

/** The server refuses the address: most likely its time is over. */
class DownloadUrlExpiredException extends Error {}

/** Brings one file into its part file, piece by piece, through whatever the connection does. */
export class ResumableTransfer {
  readonly #abort = new AbortController()
  /**
   * Never resolves and rejects on the first stop, so racing against it ends a wait.
   */
  readonly #whenStopped: Promise<never>
  #rejectStopped!: (reason: DownloadCancelledException) => void
  /**
   * Holds the latest reason, while the promise above keeps the first. Whoever ends on a stop must
   * throw this one, or a cancel after a pause would look like a pause.
   */
  #stopReason: DownloadCancelledException | undefined
  #total: number | undefined
  #reported: DownloadProgress | undefined
  #reportedAt = 0
  #background: BackgroundTransfer | undefined
  #isWithSystem = false

  constructor(
    private readonly options: TransferOptions,
    private readonly connectivity = deviceConnectivity,
    private readonly fetch = streamingFetch,
  ) {
    this.#total = options.expectedSize
    this.#background = options.background
    this.#whenStopped = new Promise((_, reject) => {
      this.#rejectStopped = reject
    })
    // Keeps a stop that comes while nothing is racing from being an unhandled rejection.
    this.#whenStopped.catch(() => {})
  }

  /** Ends the transfer; the bytes so far stay. */
  pause(): void {
    if (!this.#stopReason) this.#stop(new DownloadPausedException('Download paused'))
  }

  /** Ends the transfer for good, even one that was about to pause. */
  cancel(): void {
    this.#stop(new DownloadCancelledException('Download cancelled'))
  }

  /** The user waits for the file now. */
  hurry(): void {
    this.#background?.hurry()
  }

  get isWithSystem(): boolean {
    return this.#isWithSystem
  }

  /** Resolves when the part file is the whole file. */
  async run(): Promise<void> {
    const {part, findAddress, isAllowed = () => true} = this.options
    // An earlier run may have left the file with the system; if that completes it, no request is
    // made here.
    if (await this.#rejoinSystem()) return
    let address: string | undefined
    let isAddressRenewed = false
    // Picks the next pause, while failures sets the limit. They part when the network is gone:
    // that failure counts but takes no pause.
    let retries = 0
    let failures = 0
    for (;;) {
      this.#checkStop()
      if (!isAllowed()) throw new DownloadPausedException('Download waits for Wi-Fi')
      const have = await part.size()
      if (this.#isOffline) {
        this.#report('waitingForNetwork', have)
        await this.#wait(longestOffline)
        // The wait swallows a stop like any other ending, so it is checked for here.
        this.#checkStop()
      }
      this.#report('connecting', have)
      try {
        if (!address || presignedUrlExpired(address)) {
          address = await this.#within(secondsToAnswer, findAddress(this.#abort.signal))
        }
        // The await matters: without it a rejection would pass by the catch below.
        return await this.#fetchRange(address, have)
      } catch (error) {
        // Comes first, since a stop surfaces as whatever error the broken request gave and must
        // not count as a failure.
        this.#checkStop()
        if (error instanceof DownloadHurriedException) continue
        if (error instanceof DownloadUrlExpiredException) {
          // One renewal is allowed until worthwhile progress is made; a fresh address refused as
          // well means the refusal is real.
          if (isAddressRenewed) throw new AttachmentDownloadException(403)
          isAddressRenewed = true
          address = undefined
          continue
        }
        if (error instanceof AttachmentDownloadException || error instanceof StorageException) throw error
        const now = await part.size()
        // From 1,000,000 to 1,065,536 bytes is just enough to reset the counts. If the part was
        // removed meanwhile, the difference is zero or negative and the attempt counts as failed.
        if (now - have >= worthwhileBytes) {
          failures = 0
          retries = 0
          isAddressRenewed = false
        } else if (++failures === mostFailures) throw error
        // Without a network the start of the loop does the waiting, until the connection changes.
        if (this.#isOffline) continue
        this.#report('retrying', now)
        await this.#wait(pauses[Math.min(retries++, pauses.length - 1)]!)
      }
    }
  }

  async #fetchRange(address: string, have: number): Promise<void> {
    const {part} = this.options
    // Each attempt has its own controller, so it can be ended without stopping the whole transfer.
    const attempt = new AbortController()
    const end = () => attempt.abort()
    this.#abort.signal.addEventListener('abort', end)
    try {
      const headers = {
        // Uncompressed, since ranges count the bytes as they are sent.
        'Accept-Encoding': 'identity',
        ...(have > 0 && {Range: `bytes=${have}-`}),
        ...(have > 0 && part.tag && {'If-Match': part.tag}),
      }
      const request = overNetwork(this.fetch(address, {headers, signal: attempt.signal}))
      const response = await this.#within(secondsToAnswer, request)
      const place = await this.#placeOf(response, have)
      if (!place) return
      // Only an answer from byte 0 with a known size is handed over. One of 1,048,576 bytes goes
      // to the system, one byte less stays here.
      if (this.#background && place.start === 0 && (place.total ?? 0) >= worthHandingOver) {
        // Ends the program's own request first, so the file is not fetched twice at once.
        end()
        await this.#leaveToSystem(address, place.total!)
      } else {
        await this.#receive(response.body, place)
      }
    } finally {
      this.#abort.signal.removeEventListener('abort', end)
      // Also drops an answer whose body was not read, as after a refused range.
      end()
    }
  }

  /** Where in the file the answer's bytes belong; undefined when the file is complete already. */
  async #placeOf({status, headers}: Response, have: number): Promise<Place | undefined> {
    const {part} = this.options
    const tag = headers.get('etag') ?? undefined
    const range = readContentRange(headers.get('content-range'))
    if (status === 200) {
      // The answer is the whole file even if a range was asked for, so old bytes must go before it
      // is appended. The tag is replaced even by undefined, as the old one belonged to those
      // bytes.
      if (have > 0) await part.remove()
      part.tag = tag
      return {start: 0, total: readLength(headers.get('content-length'))}
    }
    if (status === 206) {
      // With 9 bytes here, 'bytes 9-13/14' fits; any other start, or an unreadable header, would
      // put bytes in the wrong place.
      if (range?.start !== have) return this.#startAnew('unexpected Content-Range')
      if (tag && part.tag && tag !== part.tag) return this.#startAnew('the file changed')
      if (tag) part.tag = tag
      return {start: have, total: range.total}
    }
    if (status === 412) return this.#startAnew('the file changed')
    if (status === 416) return range?.total === have ? undefined : this.#startAnew('range not satisfiable')
    if (status === 403) throw new DownloadUrlExpiredException()
    // These may pass, so they become plain errors, which the loop tries again. Other statuses end
    // the transfer.
    if (status === 408 || status === 429 || status >= 500) throw interrupted(`server answered ${status}`)
    throw new AttachmentDownloadException(status)
  }

  async #receive(body: Response['body'], {start, total}: Place): Promise<void> {
    const {part} = this.options
    if (total !== undefined) this.#total = total
    this.#report('receiving', start)
    const writer = await part.append()
    let received = start
    try {
      const reader = body?.getReader()
      while (reader) {
        const {done, value} = await this.#within(longestSilence, overNetwork(reader.read()))
        if (done) break
        await writer.write(value)
        received += value.length
        this.#report('receiving', received)
      }
    } finally {
      // Closes on failure too, before the loop reads the part's size for the next range.
      await writer.close()
    }
    // A stream can end normally and still be short: 3 of 14 bytes stay, and the next request
    // begins at byte 3. Too many bytes cannot be mended by adding, so the part goes. Without a
    // known total, a normal end counts as complete.
    if (total !== undefined && received !== total) {
      if (received > total) await part.remove()
      throw interrupted(`received ${received} of ${total} bytes`)
    }
  }

  async #leaveToSystem(address: string, total: number): Promise<void> {
    const {part} = this.options
    this.#total = total
    await this.#followSystem((background, onProgress) => background.fetch(address, onProgress))
    const received = await part.size()
    if (received > total) await part.remove()
    if (received !== total) throw interrupted(`the system fetched ${received} of ${total} bytes`)
  }

  async #rejoinSystem(): Promise<boolean> {
    if (!this.#background) return false
    try {
      const isDone = await this.#followSystem((background, onProgress) => background.rejoin(onProgress))
      // An unknown total never equals the size, so the loop then checks with the server.
      return isDone && (await this.options.part.size()) === this.#total
    } catch {
      this.#checkStop()
      return false
    }
  }

  /** However it ends, the part file is this transfer's own again afterwards. */
  async #followSystem<Result>(
    work: (background: BackgroundTransfer, onProgress: DownloadListener) => Promise<Result>,
  ): Promise<Result> {
    // Kept aside, since the catch may clear the field before the release below needs it.
    const background = this.#background!
    let isFollowing = true
    this.#isWithSystem = true
    const follow = (received: number, total: number) => {
      if (total > 0) this.#total = total
      if (isFollowing) this.#report('receiving', received)
    }
    try {
      return await Promise.race([work(background, follow), this.#whenStopped])
    } catch (error) {
      // After a failure of the system, the program fetches the rest itself.
      if (!(error instanceof DownloadHurriedException)) this.#background = undefined
      throw error
    } finally {
      // Mutes reports that arrive late, which would otherwise overwrite the phase of the next
      // step.
      isFollowing = false
      this.#isWithSystem = false
      await background.release()
    }
  }

  async #startAnew(reason: string): Promise<never> {
    await this.options.part.remove()
    throw interrupted(reason)
  }

  get #isOffline(): boolean {
    return this.connectivity.kind === 'none'
  }

  #stop(reason: DownloadCancelledException): void {
    // Set before the two signals, so code woken by either finds the reason. On a second stop only
    // this line still has an effect.
    this.#stopReason = reason
    this.#rejectStopped(reason)
    this.#abort.abort()
  }

  #checkStop(): void {
    if (this.#stopReason) throw this.#stopReason
  }

  #within<Result>(seconds: number, work: Promise<Result>): Promise<Result> {
    return Promise.race([withTimeLimit(seconds, work), this.#whenStopped])
  }

  /** A change of the connection is worth another try at once. */
  async #wait(seconds: number): Promise<void> {
    let stopListening = () => {}
    const change = new Promise<void>(resolve => {
      stopListening = this.connectivity.listen(() => resolve())
    })
    // Running out of time and being stopped both end the wait quietly, so listening is always
    // undone; callers check for a stop themselves.
    await this.#within(seconds, change).catch(() => {})
    stopListening()
  }

  #report(phase: DownloadPhase, received: number): void {
    const now = Date.now()
    // A new phase is passed on at once; within the same phase, reports that come too soon are
    // dropped, not delayed. The last byte count may thus go unreported, and only the end of run
    // tells completion.
    if (this.#reported?.phase === phase && now - this.#reportedAt < reportInterval) return
    this.#reported = {phase, received, total: this.#total}
    this.#reportedAt = now
    this.options.onProgress(this.#reported)
  }
}

const interrupted = (reason: string) => new Error(`Download interrupted: ${reason}`)

function readContentRange(header: string | null) {
  const found = /^\s*bytes\s+(?:(\d+)-\d+|\*)\/(\d+|\*)\s*$/.exec(header ?? '')
  return found && {start: readLength(found[1]), total: readLength(found[2])}
}

const readLength = (text: string | null | undefined): number | undefined =>
  text && /^\d+$/.test(text) ? Number(text) : undefined
