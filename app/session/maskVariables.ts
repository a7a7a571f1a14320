const secrets = /password|token|secret|^code$/i

/** What may leave the device with a report: one-time codes and secrets are starred out, however deep they lie. */
export function maskVariables(value: unknown): unknown {
  if (Array.isArray(value)) return value.map(maskVariables)
  if (typeof value !== 'object' || value === null) return value
  return Object.fromEntries(
    Object.entries(value).map(([key, member]) => [key, secrets.test(key) ? '***' : maskVariables(member)]),
  )
}
