/*
 * Supplies display texts: labels for metric types and timed protocols, with fallbacks for absent
 * or unlisted ones, and column numbers written as ranges.
 */
import { capitalize } from '@/lib/base/text'
import { TIMED_PROTOCOL_LABELS } from '@/lib/workout/factories'
import { SET_METRIC_LABELS } from '@/lib/workout/metrics'
import type { TimedProtocol } from '@/lib/workout/records'

export function metricTypeLabel(type: string | null | undefined): string {
  if (!type) return 'Value'
  return SET_METRIC_LABELS[type] ?? capitalize(type)
}

export const timedProtocolLabel = (protocol: TimedProtocol | null | undefined) =>
  protocol ? (TIMED_PROTOCOL_LABELS[protocol] ?? '') : ''

/** 1, 2, 3, 5 of "W" gives "W1–W3, W5". */
export function formatIndexRanges(numbers: number[], letter: string): string {
  const runs: [first: number, last: number][] = []
  for (const number of numbers) {
    const run = runs.at(-1)
    // Only the direct successor extends the last run, so numbers must come in ascending order
    // without duplicates; 3, 3 would give "W3, W3".
    if (run && number === run[1] + 1) run[1] = number
    else runs.push([number, number])
  }
  return runs
    .map(([first, last]) => (first === last ? `${letter}${first}` : `${letter}${first}–${letter}${last}`))
    .join(', ')
}
