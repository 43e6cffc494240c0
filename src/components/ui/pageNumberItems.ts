/** The numbers that lead through many pages: the first, the last, and those around the current one. */
export function pageNumberItems(count: number, current: number): (number | 'gap')[] {
  const numbers = (from: number, to: number) => Array.from({ length: to - from + 1 }, (_, at) => from + at)
  if (count <= 7) return numbers(1, count)
  const from = Math.max(2, current - 1)
  const to = Math.min(count - 1, current + 1)
  return [
    1,
    ...(from > 2 ? ['gap' as const] : []),
    ...numbers(from, to),
    ...(to < count - 1 ? ['gap' as const] : []),
    count,
  ]
}
