import {ApiException} from '#/session/AppException'
import {withTimeLimit} from '#/session/withTimeLimit'
import {translate} from '#/shell/texts/translate'

/** No answer came, or only its beginning. */
export class NoAnswerException extends ApiException {
  constructor(readonly reason: unknown) {
    super(translate('Check your internet connection'), {isNetwork: true})
  }

  /** Android says this, in every language, of a server that it cannot find or reach. */
  get neverLeft(): boolean {
    return /java\.net\.(UnknownHost|Connect)Exception/.test(String(this.reason))
  }
}

/** Runs work that only needs the network: each failure is told as a broken connection. */
export async function overNetwork<Result>(work: Promise<Result>): Promise<Result> {
  try {
    return await work
  } catch (error) {
    throw new NoAnswerException(error)
  }
}

export interface TextAnswer {
  readonly status: number
  readonly body: string
  /** When the server wrote the answer, if it says so. */
  readonly date?: string | null
}

/**
 * Asks a server, and reads its answer to the end. That may take as long as it needs, but no part of it longer than
 * `patience` seconds.
 */
export async function fetchText(
  address: string,
  {signal, ...request}: RequestInit,
  patience: number,
): Promise<TextAnswer> {
  const abort = new AbortController()
  const stop = () => abort.abort()
  signal?.addEventListener('abort', stop)
  const hear = <Part>(part: Promise<Part>) => overNetwork(withTimeLimit(patience, part))
  try {
    const {status, headers, body} = await hear(fetch(address, {...request, signal: abort.signal}))
    const reader = body?.getReader()
    const decoder = new TextDecoder()
    let text = ''
    while (reader) {
      const {done, value} = await hear(reader.read())
      if (done) break
      text += decoder.decode(value, {stream: true})
    }
    return {status, body: text + decoder.decode(), date: headers.get('date')}
  } catch (error) {
    stop()
    throw error
  } finally {
    signal?.removeEventListener('abort', stop)
  }
}

/** Where a phone's connection breaks, what has come until then can look like the whole answer. */
export function parseWhole(text: string): unknown {
  try {
    return JSON.parse(text)
  } catch {
    throw new NoAnswerException('The answer is no JSON')
  }
}
