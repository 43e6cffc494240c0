import { forEachStore } from '../cache'
import type { Store } from '../store'

/** The models that their provider lets wait, with the first refusal and the end of the wait. */
const pauses = forEachStore(() => new Map<string, { since: number; until: number }>())

const USUAL_MS = 20_000
const SHORTEST_MS = 1000
/** Who takes nothing for so long has stopped for the day. */
const LONGEST_MS = 60 * 60_000

export function pause(store: Store, model: string, ms = USUAL_MS) {
  const now = Date.now()
  const before = pauses(store).get(model)
  const since = before && now - before.until < LONGEST_MS ? before.since : now
  pauses(store).set(model, { since, until: now + Math.max(ms, SHORTEST_MS) })
}

export const endPause = (store: Store, model: string) => pauses(store).delete(model)

/** Whether a run of many should go on later. */
export function isPaused(store: Store, model: string): boolean {
  const { since = 0, until = 0 } = pauses(store).get(model) ?? {}
  return until > Date.now() && Date.now() - since < LONGEST_MS
}
