import {whileSaving} from '#/state/unsavedChanges'

interface Flight {
  readonly since: number
  /** Called once the action has ended. */
  waiting: (() => void)[]
}

const running = new Map<string, Flight>()

const keyOf = (tag: string, id: string | undefined) => JSON.stringify([tag, id])

/**
 * Runs an action unless one with the same tag and id is still running: a double tap does it once.
 * The second start answers at once with undefined.
 */
export async function runSingleFlight<Result>(
  tag: string,
  id: string | undefined,
  action: () => Promise<Result>,
): Promise<Result | undefined> {
  const key = keyOf(tag, id)
  return running.has(key) ? undefined : run(key, action)
}

/** For an action that must not be lost: it waits while another one with the same tag and id is running. */
export async function runInTurn<Result>(
  tag: string,
  id: string | undefined,
  action: () => Promise<Result>,
): Promise<Result> {
  const key = keyOf(tag, id)
  for (let other = running.get(key); other; other = running.get(key)) {
    const {waiting} = other
    await whileSaving(new Promise<void>(goOn => waiting.push(goOn)))
  }
  return run(key, action)
}

/** For how many milliseconds an action with that tag and id has been running; undefined when there is none. */
export function runningFor(tag: string, id: string | undefined): number | undefined {
  const flight = running.get(keyOf(tag, id))
  return flight && Date.now() - flight.since
}

async function run<Result>(key: string, action: () => Promise<Result>): Promise<Result> {
  const flight: Flight = {since: Date.now(), waiting: []}
  running.set(key, flight)
  try {
    return await action()
  } finally {
    // After a sign-out the key may already belong to an action of the next session.
    if (running.get(key) === flight) running.delete(key)
    for (const goOn of flight.waiting) goOn()
  }
}

/** The session is over: actions that wait for their turn belong to it, and are never run. */
export function forgetSingleFlights(): void {
  for (const flight of running.values()) flight.waiting = []
  running.clear()
}
