/*
 * Lets the program fetch through a pair of native classes, a request and its response. `start`
 * sends through `services` and hands the answer to the response, which begins to read the body at
 * once. What arrives is stored until the program takes it whole or asks to stream; from then on
 * parts go out as events. Waits for an answer are passed to `follow`, and failures are put in the
 * words of the system.
 */
import type {Follow} from './expoModules'
import type {Members} from './idle'
import type {PhoneServices} from './PhoneServices'
import {SharedObject} from './SharedObject'
import {type System, systems} from './systems'

/** Requests go out for real. Where they fail, they do so as on a phone. */
export function requests(system: System, services: PhoneServices, follow: Follow): Members {
  const wordsOf = (error: Members): string => {
    const {unknownServer, noServer, brokenLine} = systems[system].networkWords
    const code = error.cause?.code
    // Any other failure counts as a broken line, a cancelled request among them.
    return code === 'ENOTFOUND' ? unknownServer : code === 'ECONNREFUSED' ? noServer : brokenLine
  }

  class NativeResponse extends SharedObject {
    answer: Response | undefined
    #parts: Uint8Array[] = []
    #isStreaming = false
    #isOver = false
    #failure: string | undefined
    #whenOver = Promise.resolve()

    get status() {
      return this.answer!.status
    }
    get statusText() {
      return this.answer!.statusText
    }
    get url() {
      return this.answer!.url
    }
    get _rawHeaders() {
      return [...this.answer!.headers]
    }

    receive(answer: Response) {
      this.answer = answer
      // The school's event stream never ends: nobody waits for it.
      const isEndless = answer.headers.get('content-type') === 'text/event-stream'
      this.#whenOver = this.#read(isEndless ? part => part : follow)
    }

    async #read(follow: Follow) {
      const reader = this.answer!.body!.getReader()
      try {
        for (;;) {
          const {done, value} = await follow(reader.read())
          if (done) break
          if (this.#isStreaming) this.emit('didReceiveResponseData', value)
          else this.#parts.push(value)
        }
        if (this.#isStreaming) this.emit('didComplete')
      } catch (error) {
        // Kept as well as told, because the program may ask for the body only after the line has
        // broken.
        this.#failure = wordsOf(error as Members)
        if (this.#isStreaming) this.emit('didFailWithError', this.#failure)
      }
      this.#isOver = true
    }

    #takeParts() {
      // `splice` empties the store, so a part is handed out once and a second reading finds
      // nothing.
      return Buffer.concat(this.#parts.splice(0))
    }

    async #whole() {
      await this.#whenOver
      // Android hands over the part that came before the line broke.
      if (this.#failure && system === 'ios') throw new Error(this.#failure)
      return this.#takeParts()
    }
    text = () => follow(this.#whole().then(String))
    /**
     * Copied, because a Buffer may be a window on a larger shared `buffer`.
     */
    arrayBuffer = () => follow(this.#whole().then(bytes => Uint8Array.from(bytes).buffer))

    async startStreaming() {
      // If the reading is already over, what was stored is returned at once and no event follows.
      if (this.#isOver) return this.#failure && system === 'ios' ? null : this.#takeParts()
      // Nothing is awaited between the flag and the stored parts, so none is lost or overtaken.
      this.#isStreaming = true
      this.emit('didReceiveResponseData', this.#takeParts())
      return null
    }
    cancelStreaming() {}
  }

  class NativeRequest extends SharedObject {
    readonly #end = new AbortController()
    constructor(private readonly response: NativeResponse) {
      super()
    }
    async start(url: string, {method, headers}: RequestInit, body: Uint8Array<ArrayBuffer> | null) {
      const {signal} = this.#end
      const answer = services.send(url, {method, headers, body, signal} as RequestInit)
      this.response.receive(
        await follow(
          answer.catch(error => {
            throw new Error(wordsOf(error))
          }),
        ),
      )
    }
    cancel() {
      this.#end.abort()
    }
  }
  return {NativeRequest, NativeResponse}
}
