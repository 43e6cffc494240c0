import { shiftIsoDate } from '@/lib/base/dates'

const DAYS = 30

/** Thirty days with today, whose date is that of the server's log: in UTC. */
export function defaultRange(now = new Date()) {
  const to = now.toISOString().slice(0, 10)
  return { from: shiftIsoDate(to, 1 - DAYS), to }
}
