import {ApiException, AppException, SessionExpiredException} from '#/session/AppException'

/** In seconds; together no longer than somebody looks at a covered screen. */
const usualPauses = [0, 2, 3, 5, 10]
/** Where the next person is already waiting at the counter. */
export const shortPauses = [0, 2]
/** In milliseconds: where no look gets an answer either, each takes its time. */
const patience = 30_000

/**
 * Makes a change that may take the server long, or whose second try would do harm. When its answer is lost, `isMade`
 * reads from the server's data whether it was made.
 */
export async function changeOrLook(
  change: () => Promise<unknown>,
  isMade: () => Promise<boolean>,
  pauses = usualPauses,
): Promise<void> {
  try {
    await change()
  } catch (error) {
    if (!(error instanceof AppException) || error instanceof SessionExpiredException) throw error
    const failedAt = Date.now()
    // Where a connection breaks a browser sends the request once more by itself, and that one is refused.
    for (const seconds of error.mayHaveArrived ? pauses : [0]) {
      if (Date.now() - failedAt > patience) break
      await new Promise(resolve => setTimeout(resolve, seconds * 1000))
      const isCertain = await isMade().catch(failure => {
        if (failure instanceof SessionExpiredException) throw failure
        return false
      })
      if (isCertain) return
    }
    throw error
  }
}

/** Whether the server has it `since` then. Few devices' clocks are a minute fast. */
export const isAfter = (createdAt: string | undefined, since: number): boolean =>
  createdAt !== undefined && Date.parse(createdAt) > since - 60_000

/** Whether the server no longer has what `get` asks for. */
export const isMissing = (get: () => Promise<unknown>): Promise<boolean> =>
  get().then(
    () => false,
    error => error instanceof ApiException && error.isNotFound,
  )

/** Makes something new. When its answer is lost, `find` looks for it, so that a second try does not make it twice. */
export async function makeOrFind<Made>(
  make: () => Promise<Made>,
  find: () => Promise<Made | undefined>,
  pauses = usualPauses,
): Promise<Made> {
  let made: Made | undefined
  const isMade = async () => {
    made = await find()
    return made !== undefined
  }
  await changeOrLook(
    async () => {
      made = await make()
    },
    isMade,
    pauses,
  )
  return made as Made
}
