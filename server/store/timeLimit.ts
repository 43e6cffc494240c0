import { TakesTooLong } from '../errors'

/**
 * So long everybody else may have to wait for one piece of work. The first page after a start takes three seconds in a large
 * practice. Jobs, imports and migrations have no limit.
 */
const SECONDS = { reading: 20, writing: 10, onceInALife: 60 }

/** What is under way, with the clock and the time of the processor at its beginning. */
let piece: { seconds: number; since: number; processor: NodeJS.CpuUsage } | null = null

/** Does a piece of work. Once it has taken too much time of the processor, the next `checkTime` ends it. */
export function withTimeLimit<T>(kind: 'reading' | 'writing', work: () => T): T {
  if (piece) {
    piece.seconds = Math.min(piece.seconds, SECONDS[kind])
    return work()
  }
  piece = { seconds: SECONDS[kind], since: performance.now(), processor: process.cpuUsage() }
  try {
    return work()
  } finally {
    piece = null
  }
}

/** For what comes once or twice in the life of a practice or a client, and would be wrong if it were done in parts. */
export function allowMinute() {
  if (piece) piece.seconds = SECONDS.onceInALife
}

/** The store asks it with each statement and before it commits. What calculates for long without the store asks it, too. */
export function checkTime() {
  if (!piece || performance.now() - piece.since < piece.seconds * 1000) return
  // On a busy machine more time passes by the clock, and the processor also works for other threads: both must say so.
  const { user, system } = process.cpuUsage(piece.processor)
  if (user + system >= piece.seconds * 1_000_000) throw new TakesTooLong()
}

/** For what has to come to its end: what follows from a commit, and from taking something back. */
export function withoutTimeLimit(work: () => void) {
  const outer = piece
  piece = null
  try {
    work()
  } finally {
    piece = outer
  }
}
