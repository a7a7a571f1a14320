import {AttachmentDownloadException} from '#/school/files/downloadFailures'
import {AppException} from '#/session/AppException'
import {ClientMetadataService} from '#/session/ClientMetadataService'
import {fetchText, parseWhole, type TextAnswer} from '#/session/fetchText'
import {SecureTokenStore} from '#/session/SecureTokenStore'
import {SessionStore} from '#/session/SessionStore'
import {service} from '#/shell/service'
import {settings} from '#/shell/settings'
import {translate} from '#/shell/texts/translate'

/** In seconds. */
const longestSilence = 30
const pauses = [1000, 3000]

/** The server takes no files of this kind. */
export class UnsupportedFileTypeException extends AppException {
  constructor(readonly mimeType: string) {
    super(translate('Unsupported file type'))
  }
}

interface CopyDetails {
  readonly mime_type: string
  readonly size_bytes: number
}

/** Who has made the copies of a photo or video: the program, or nobody, since it is sent as a document. */
export type UploadCopies = 'PREPARED' | 'DOCUMENT'

/** The data about a file that the server gets before its bytes. */
export interface UploadAnnouncement extends CopyDetails {
  readonly filename: string
  readonly high?: CopyDetails | undefined
  readonly copies?: UploadCopies | undefined
  readonly duration_ms?: number | undefined
}

interface UploadAddress {
  readonly file_id: string
  readonly upload_url: string
  readonly high_upload_url?: string
}

/** The server's side of sending and fetching files: addresses for the bytes, and the message that they have come. */
export class FileApiClient {
  readonly #refusedTypes = new Set<string>()

  constructor(
    private readonly tokens = service(SecureTokenStore),
    private readonly client = service(ClientMetadataService),
    private readonly session = service(SessionStore),
  ) {}

  async requestUploadUrl(file: UploadAnnouncement, signal?: AbortSignal): Promise<UploadAddress> {
    if (this.#refusedTypes.has(file.mime_type)) throw new UnsupportedFileTypeException(file.mime_type)
    const {status, body} = await this.#ask('POST', 'upload-url', file, signal)
    if (status === 400 && body.includes('Unsupported file type')) {
      this.#refusedTypes.add(file.mime_type)
      throw new UnsupportedFileTypeException(file.mime_type)
    }
    if (!isSuccess(status)) throw new Error(`Failed to get upload URL: ${status} ${body}`)
    return JSON.parse(body)
  }

  /** Makes the file one of the school's. `skipHigh`: the announced high copy does not come. */
  async confirmUpload(fileId: string, {skipHigh = false, signal}: ConfirmOptions = {}): Promise<void> {
    const note = skipHigh ? {skip_high: true} : undefined
    const place = `${encodeURIComponent(fileId)}/confirm`
    const confirm = () => this.#request('POST', place, note, signal)
    const {status, body} = await retryFileRequest(confirm, signal)
    if (!isSuccess(status)) throw new Error(`Failed to confirm upload: ${status} ${body}`)
  }

  /** An address from which anybody can fetch the file for a while; the standard copy where there is no high one. */
  async fetchDownloadUrl(fileId: string, {high = false, signal}: DownloadOptions = {}): Promise<string> {
    const place = `${encodeURIComponent(fileId)}/url${high ? '?quality=high' : ''}`
    const {status, body} = await this.#ask('GET', place, undefined, signal)
    // The school has no such file, or not for this user: asking again does not help.
    if (status >= 400 && status < 500 && ![401, 408, 429].includes(status)) {
      throw new AttachmentDownloadException(status)
    }
    if (status !== 200) throw new Error(`Failed to get download URL: ${status} ${body}`)
    const {url} = JSON.parse(body)
    if (typeof url !== 'string') throw new TypeError('The download address is no text')
    return url
  }

  /** Asks the server about a file. */
  #ask(method: 'GET' | 'POST', place: string, content: unknown, signal?: AbortSignal): Promise<TextAnswer> {
    return retryFileRequest(async () => {
      const answer = await this.#request(method, place, content, signal)
      if (isSuccess(answer.status)) parseWhole(answer.body)
      return answer
    }, signal)
  }

  async #request(
    method: 'GET' | 'POST',
    place: string,
    content: unknown,
    signal: AbortSignal | null = null,
  ): Promise<TextAnswer> {
    const request = {
      method,
      headers: await this.#requestHeaders(),
      signal,
      ...(content !== undefined && {body: JSON.stringify(content)}),
    }
    const answer = await fetchText(`${settings.apiUrl}/files/${place}`, request, longestSilence)
    // The session may be over: this request finds that out, and leads to the sign-in page.
    if (answer.status === 401) this.session.fetchCurrentUser().catch(() => {})
    return answer
  }

  async #requestHeaders(): Promise<Record<string, string>> {
    const token = await this.tokens.read()
    return {
      'Content-Type': 'application/json',
      Accept: 'application/json',
      ...(token && {Authorization: `Bearer ${token}`}),
      ...(await this.client.buildHeaders()),
    }
  }
}

export interface ConfirmOptions {
  readonly skipHigh?: boolean
  readonly signal?: AbortSignal | undefined
}

interface DownloadOptions {
  readonly high?: boolean
  readonly signal?: AbortSignal | undefined
}

export const isSuccess = (status: number): boolean => status === 200 || status === 201

/** Three attempts, when the connection fails or a gateway says that the server is away. */
export async function retryFileRequest(
  request: () => Promise<TextAnswer>,
  signal?: AbortSignal,
): Promise<TextAnswer> {
  for (let attempt = 0; ; attempt++) {
    if (signal?.aborted) throw new Error('The request was ended')
    const pause = pauses[attempt]
    try {
      const answer = await request()
      if (pause === undefined || answer.status < 502 || answer.status > 504) return answer
    } catch (error) {
      if (pause === undefined || signal?.aborted) throw error
    }
    await new Promise(resolve => setTimeout(resolve, pause))
  }
}
