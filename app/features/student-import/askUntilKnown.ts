/** In seconds. */
const pauses = [0, 2, 3, 5, 10]

/** For a file that takes longer than a request may: asks for the outcome again; undefined when none comes. */
export async function askUntilKnown<Fact>(ask: () => Promise<Fact | undefined>): Promise<Fact | undefined> {
  for (const seconds of pauses) {
    await new Promise(resolve => setTimeout(resolve, seconds * 1000))
    const fact = await ask().catch(() => undefined)
    if (fact !== undefined) return fact
  }
  return undefined
}
