import { meanOf } from '@/lib/base/numbers'
export type ConsistencyKind = 'training' | 'nutrition'

export interface ConsistencyFigures {
  /** Percentage of what was due in the current week so far; null when nothing was. */
  this_week: number | null
  /** Earlier weeks, oldest first. */
  history: (number | null)[]
}

export interface ConsistencyClient extends Record<ConsistencyKind, ConsistencyFigures> {
  client_id: string
  client_name: string
  avatar_url: string | null
}

export interface ConsistencyData {
  total: number
  clients: ConsistencyClient[]
}

export const CONSISTENCY_KINDS: { key: ConsistencyKind; label: string }[] = [
  { key: 'training', label: 'Training' },
  { key: 'nutrition', label: 'Nutrition' },
]

export type ConsistencyZone = 'low' | 'mid' | 'high'

export const CONSISTENCY_ZONES: { key: ConsistencyZone; label: string; range: string }[] = [
  { key: 'low', label: 'Low', range: '0–59%' },
  { key: 'mid', label: 'Mid', range: '60–79%' },
  { key: 'high', label: 'High', range: '80–100%' },
]

export function consistencyZone(percent: number): ConsistencyZone {
  if (percent < 60) return 'low'
  return percent < 80 ? 'mid' : 'high'
}

export type ConsistencyBands = Record<ConsistencyZone, ConsistencyClient[]> & { rated: number }

/** Sorts the clients by this week's figure: the low ones begin with the lowest, the others with the highest. */
export function bandClients(clients: ConsistencyClient[], kind: ConsistencyKind): ConsistencyBands {
  const percentOf = (client: ConsistencyClient) => client[kind].this_week
  const rated = clients.filter((client) => percentOf(client) !== null)
  const band = (zone: ConsistencyZone) =>
    rated
      .filter((client) => consistencyZone(percentOf(client)!) === zone)
      .sort((a, b) => (zone === 'low' ? 1 : -1) * (percentOf(a)! - percentOf(b)!))
  return { low: band('low'), mid: band('mid'), high: band('high'), rated: rated.length }
}

/** The mean of all weeks that have a figure. */
export function usualPercent(history: (number | null)[]): number | null {
  const known = history.filter((percent) => percent !== null)
  return known.length > 0 ? Math.round(meanOf(known)) : null
}
