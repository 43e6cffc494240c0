import type { Files } from '../files'
import type { Store } from '../store'
import type { SeededPerson } from './clients'

/** What each room's share of the demonstration practice works with. */
export interface Practice {
  store: Store
  files: Files
  /** The organisation that is filled, and its owner. */
  orgId: string
  ownerId: string
  /** The day of the first start; everything is dated relative to it. */
  today: Date
  passwordHash: string
  /** The clients, each with the story that their records tell. */
  people: SeededPerson[]
  /** The check-ins that nobody has answered yet, and whether an answer was begun. */
  openCheckIns?: ReadonlyMap<string, { hasDraft: boolean }>
}
