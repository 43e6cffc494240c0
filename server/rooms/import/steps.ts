import { setImmediate } from 'node:timers/promises'
import type { Store } from '../../store'

/** Long work that can be done at once, inside a transaction, or with pauses in which other requests get their turn. */
export type Steps<Result> = Generator<undefined, Result, undefined>

/** `map` for long lists. */
export function* mapInSteps<Item, Result>(items: Item[], make: (item: Item) => Result): Steps<Result[]> {
  const made: Result[] = []
  for (const item of items) {
    made.push(make(item))
    if (made.length % 500 === 0) yield
  }
  return made
}

export function atOnce<Result>(steps: Steps<Result>): Result {
  let step = steps.next()
  while (!step.done) step = steps.next()
  return step.value
}

export async function withPauses<Result>(steps: Steps<Result>): Promise<Result> {
  let step = steps.next()
  while (!step.done) {
    await setImmediate()
    step = steps.next()
  }
  return step.value
}

/** Others wait so long for a part of what is written, and for nothing that a step can't divide. */
const PART_MS = 60

/**
 * For long work that writes: many short transactions, each with what `save` notes of it: its writes have higher numbers than
 * `before`. Where a step fails, the parts
 * before it stand, and whoever called takes them back.
 */
export async function inParts<Result>(
  store: Store,
  steps: Steps<Result>,
  save = (_before: number) => {},
): Promise<Result> {
  for (;;) {
    const step = store.transaction(() => {
      const end = performance.now() + PART_MS
      const before = store.revision
      let step = steps.next()
      while (!step.done && performance.now() < end) step = steps.next()
      save(before)
      return step
    })
    if (step.done) return step.value
    await setImmediate()
  }
}
