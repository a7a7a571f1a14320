/** In seconds. */
const pauses = [0, 2, 3, 5, 10]

/** A large file outlasts the answer: asks for a while what has become of it; undefined when that stays unknown. */
export async function askUntilKnown<Fact>(ask: () => Promise<Fact | undefined>): Promise<Fact | undefined> {
  for (const seconds of pauses) {
    await new Promise(resolve => setTimeout(resolve, seconds * 1000))
    const fact = await ask().catch(() => undefined)
    if (fact !== undefined) return fact
  }
  return undefined
}
