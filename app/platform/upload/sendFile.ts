import type {LocalFile} from '#/platform/local-files/LocalFile'

export interface FileRequest {
  readonly address: string
  readonly file: LocalFile
  readonly mimeType: string
  /** Told how many bytes have left the program so far. */
  readonly onProgress: (sent: number) => void
  readonly signal: AbortSignal
}

export interface FileAnswer {
  readonly status: number
  readonly body: string
}

/**
 * PUTs a file's bytes without holding them in memory. Answers with whatever the other side says;
 * rejects when the connection fails or `signal` ends it.
 */
export type SendFile = (request: FileRequest) => Promise<FileAnswer>
