/** A value with the steps that led to it and the steps that were taken back. */
export interface History<T> {
  past: T[]
  present: T
  future: T[]
  /** When the last edit was recorded; null where the next edit starts a step of its own. */
  lastEditAt: number | null
}

export interface HistoryLimits {
  /** Steps that can be taken back. */
  limit: number
  /** Edits closer together than this are one step: a typed word, a held arrow key. */
  coalesceMs: number
}

export const startHistory = <T>(present: T): History<T> => ({ past: [], present, future: [], lastEditAt: null })

/** Every function below returns the history it was given where there is nothing to do. */
export function recordEdit<T>(history: History<T>, next: T, now: number, { limit, coalesceMs }: HistoryLimits) {
  if (Object.is(next, history.present)) return history
  const joinsLastStep = history.lastEditAt !== null && now - history.lastEditAt < coalesceMs
  const past = joinsLastStep ? history.past : [...history.past, history.present].slice(-limit)
  return { past, present: next, future: [], lastEditAt: now }
}

export function replacePresent<T>(history: History<T>, next: T): History<T> {
  return Object.is(next, history.present) ? history : { ...history, present: next, future: [] }
}

export function undoStep<T>(history: History<T>): History<T> {
  const present = history.past.at(-1)
  if (present === undefined) return history
  return {
    past: history.past.slice(0, -1),
    present,
    future: [history.present, ...history.future],
    lastEditAt: null,
  }
}

export function redoStep<T>(history: History<T>): History<T> {
  const [present, ...future] = history.future
  if (present === undefined) return history
  return { past: [...history.past, history.present], present, future, lastEditAt: null }
}

/** The next edit becomes a step of its own, however soon it comes. */
export function endStep<T>(history: History<T>): History<T> {
  return history.lastEditAt === null ? history : { ...history, lastEditAt: null }
}
