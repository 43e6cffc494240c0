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
