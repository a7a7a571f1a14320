import {mayHaveArrived} from '#/session/AppException'
import {schoolNow} from '#/session/schoolNow'
import {withTimeLimit} from '#/session/withTimeLimit'

interface Sent {
  readonly id: string
  readonly created_at?: string
}

/** In milliseconds: so much may the school's clock and `schoolNow` differ. */
const tolerance = 15_000

/** In milliseconds: a line that broke is often there again by then. */
const pause = 2000

/** In seconds: whoever has waited for the answer in vain does not wait as long again. */
const patience = 10

const answered = new Set<string | undefined>()

/** The school has answered for what was sent: it is none of what was lost. */
export function noteAnswer<Answer>(answer: Answer): Answer {
  answered.add((answer as Partial<Sent> | undefined)?.id)
  return answer
}

export const isAnswered = ({id}: Sent): boolean => answered.has(id)

/** Whether it may be what was sent since then without an answer. */
export const mayBeLost = (sent: Sent, since: number): boolean =>
  !isAnswered(sent) && Date.parse(sent.created_at ?? '') > since - tolerance

/**
 * Sends what reaches families, who shall get it, and once. Where no answer comes, it is looked for in the `list` of what
 * this user has sent last: it is there when `isSame` finds all that was sent in something that came since.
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
