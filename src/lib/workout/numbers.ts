/** A stored count or number of seconds: a number as it is, a text by its leading whole number ("45s" is 45). */
export function toIntOrUndefined(value: unknown): number | undefined {
  const number = typeof value === 'string' ? Number.parseInt(value, 10) : value
  return typeof number === 'number' && Number.isFinite(number) ? number : undefined
}
