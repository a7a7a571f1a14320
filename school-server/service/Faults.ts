import type {RefusalCode} from './refusals'

/** A fault that a test asks for, at an operation (`StudentList`) or a place (`PUT /storage`). */
export interface Fault {
  readonly on: string
  /** How many requests suffer the fault; all when left out. */
  readonly times?: number
  readonly delayMs?: number
  /** An HTTP status in place of an answer, such as 503. */
  readonly status?: number
  /** The text of the answer, such as one that is no JSON. */
  readonly body?: string
  /** A refusal with this code, such as FORBIDDEN. */
  readonly refuse?: RefusalCode
  /** Cuts the connection: before the request is carried out, or after it, in the middle of its reply. */
  readonly drop?: 'request' | 'reply'
  /** Cuts the transfer of a file, or of an operation's answer, after so many bytes. */
  readonly cutAfterBytes?: number
}

export class Faults {
  private readonly waiting: {fault: Fault; left: number}[] = []

  add(fault: Fault) {
    this.waiting.push({fault, left: fault.times ?? Number.POSITIVE_INFINITY})
  }

  clear() {
    this.waiting.length = 0
  }

  /** The fault that a request to this place suffers, if any. */
  next(place: string): Fault | undefined {
    const met = this.waiting.find(({fault, left}) => fault.on === place && left > 0)
    if (met) met.left -= 1
    return met?.fault
  }
}
