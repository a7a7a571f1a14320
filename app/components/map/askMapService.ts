/** The answer of an outside service that the program can do without: whatever goes wrong, there is none. */
export async function askMapService(
  address: string,
  patience: number,
  headers: Record<string, string> = {},
): Promise<unknown> {
  const asking = new AbortController()
  const timer = setTimeout(() => asking.abort(), patience)
  try {
    const response = await fetch(address, {headers, signal: asking.signal})
    return response.status === 200 ? await response.json() : undefined
  } catch {
    return undefined
  } finally {
    clearTimeout(timer)
  }
}
