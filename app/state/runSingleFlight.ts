const running = new Map<string, symbol>()

/**
 * Runs an action unless one with the same tag and id is still running: a double tap does it once.
 * The second start answers at once with undefined.
 */
export async function runSingleFlight<Result>(
  tag: string,
  id: string | undefined,
  action: () => Promise<Result>,
): Promise<Result | undefined> {
  const key = JSON.stringify([tag, id])
  if (running.has(key)) return undefined
  const flight = Symbol()
  running.set(key, flight)
  try {
    return await action()
  } finally {
    // After a sign-out the key may already belong to an action of the next session.
    if (running.get(key) === flight) running.delete(key)
  }
}

export function forgetSingleFlights(): void {
  running.clear()
}
