import {mayHaveArrived} from '#/session/AppException'
import {schoolNow} from '#/session/schoolNow'
import {withTimeLimit} from '#/session/withTimeLimit'

interface Sent {
  readonly id: string
  readonly created_at?: string
}

/** In milliseconds: the school's clock and `schoolNow` may differ by that much. */
const tolerance = 15_000

/** In milliseconds: a broken line is often there again by then. */
const pause = 2000

/** In seconds: its user has already waited for the answer in vain. */
const patience = 10

const answered = new Set<string | undefined>()

/** Marks a record as the answer to its own request: it cannot be that of a request whose answer was lost. */
export function noteAnswer<Answer>(answer: Answer): Answer {
  answered.add((answer as Partial<Sent> | undefined)?.id)
  return answer
}

export const isAnswered = ({id}: Sent): boolean => answered.has(id)

/** Whether a record may be what was sent since then without an answer. */
export const mayBeLost = (sent: Sent, since: number): boolean =>
  !isAnswered(sent) && Date.parse(sent.created_at ?? '') > since - tolerance

/**
 * Sends a message to families once, and makes sure that they get it. Where no answer comes, the message is looked for
 * in the `list` of this user's latest: `isSame` compares all that was sent.
 */
export async function sendOrFind<Answer, Row extends Answer & Sent>(
  send: () => Promise<Answer>,
  list: () => Promise<readonly Row[]>,
  isSame: (row: Row) => boolean,
): Promise<Answer> {
  const since = schoolNow()
  const find = async () => {
    await new Promise(resolve => setTimeout(resolve, pause))
    const rows = await withTimeLimit(patience, list())
    return rows.find(row => mayBeLost(row, since) && isSame(row))
  }
  const sent = await send().catch(async error => {
    const found = mayHaveArrived(error) ? await find().catch(() => undefined) : undefined
    if (!found) throw error
    return found
  })
  return noteAnswer(sent)
}
