/**
 * Whether two plain values would be stored the same: a field that is missing and one that is undefined are alike.
 * Parts that are the same object are not looked into, so comparing a record with its edited copy costs next to nothing.
 */
export function isSameValue(a: unknown, b: unknown): boolean {
  if (Object.is(a, b)) return true
  if (typeof a !== 'object' || typeof b !== 'object' || a === null || b === null) return false
  if (Array.isArray(a) !== Array.isArray(b)) return false
  const [one, other] = [a as Record<string, unknown>, b as Record<string, unknown>]
  if (Array.isArray(a) && a.length !== (b as unknown[]).length) return false
  return (
    Object.keys(one).every((key) => isSameValue(one[key], other[key])) &&
    Object.keys(other).every((key) => key in one || other[key] === undefined)
  )
}
