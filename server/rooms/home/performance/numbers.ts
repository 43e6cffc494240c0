import type { PerformanceStatus } from '@/lib/home/performance'

/** Good up to the target, to be watched up to twice that. */
export function statusWithin(hours: number | null, target: number): PerformanceStatus {
  if (hours === null) return 'none'
  return hours <= target ? 'good' : hours <= 2 * target ? 'watch' : 'behind'
}

/** Whole percentages of the parts that add up to 100: what rounding leaves over goes to the largest fractions. */
export function percentages(parts: number[]): number[] {
  const total = parts.reduce((sum, part) => sum + part, 0)
  if (total === 0) return parts.map(() => 0)
  const exact = parts.map((part) => (100 * part) / total)
  const whole = exact.map(Math.floor)
  const missing = 100 - whole.reduce((sum, part) => sum + part, 0)
  const byFraction = exact.map((value, index) => ({ index, fraction: value % 1 }))
  byFraction.sort((a, b) => b.fraction - a.fraction)
  for (const { index } of byFraction.slice(0, missing)) whole[index]! += 1
  return whole
}
