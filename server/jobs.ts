import { setImmediate as nextRound } from 'node:timers/promises'
import { forEachStore } from './cache'
import type { Files } from './files'
import { collection, type Immediate, type Row, type Store } from './store'

export interface JobContext {
  store: Store
  files: Files
  now: Date
}

/** Work that comes due by itself, record by record: one that fails is logged and holds up no other. */
interface Job<T, Result> {
  name: string
  everySeconds: number
  /** Only finds the records. Whatever could fail on one of them belongs in `each`. */
  due: (context: JobContext) => T[]
  each: (context: JobContext, record: T) => Result
}

type Run = (context: JobContext) => Promise<void>
/** Every declared job. Exported for tests. */
export const jobs: { name: string; everySeconds: number; run: Run }[] = []

/** When a job that runs rarely did so last, under its name: a restart must not postpone it. */
const jobRuns = collection<Row & { at: string }>('job_runs', {})

interface JobFailure extends Row {
  job: string
  record_id: string
  message: string
}
const jobFailures = collection<JobFailure>('job_failures', { day: 'created_at', key: 'job' })
const KEPT_FAILURES = 200

/** What the jobs of a running server are doing, for the operator. */
const stateOf = forEachStore(() => ({
  lastRuns: new Map<string, string>(),
  waiting: new Map<string, number>(),
  running: new Set<string>(),
  /** Writes down the last failure that could not be, as on a full disk. */
  noteLater: null as (() => void) | null,
}))

/** Others wait for so much of a job at a time. */
const PART_MS = 50

/**
 * Registers a job that finds its records by their ids. Each is read when its turn comes, in a transaction of its own.
 * Others get their turn in between: what is due no more when they have changed something is left out. Returns one round of
 * it, for tests.
 */
export function job<Result>({ name, everySeconds, due, each }: Job<string, Result & Immediate<Result>>): Run {
  return register(name, everySeconds, async (context) => {
    const { store } = context
    const { waiting } = stateOf(store)
    let partMs = PART_MS
    const find = () => {
      const begun = performance.now()
      const ids = due(context)
      // Where that takes long, more is done before it is asked again.
      partMs = Math.max(PART_MS, performance.now() - begun)
      return ids
    }
    const afterOthers = async (ids: string[]) => {
      const before = store.changeCount
      await nextRound()
      if (store.changeCount === before) return ids
      const stillDue = new Set(find())
      return ids.filter((id) => stillDue.has(id))
    }
    let left = find()
    while (left.length > 0) {
      const end = performance.now() + partMs
      let done = 0
      do {
        const id = left[done++]!
        try {
          store.transaction<Result>(() => each(context, id))
        } catch (error) {
          noteFailure(store, name, id, error)
        }
      } while (done < left.length && performance.now() < end)
      left = left.slice(done)
      waiting.set(name, left.length)
      if (left.length > 0) left = await afterOthers(left)
    }
    waiting.delete(name)
  })
}

/**
 * For jobs that wait for something; they call `store.transaction` themselves. Records are taken one after another, unless
 * the job says `sideBySide`: then rounds overlap, too.
 */
export function asyncJob<T extends Row>(declared: Job<T, Promise<unknown>> & { sideBySide?: boolean }): Run {
  const { name, everySeconds, due, each, sideBySide = false } = declared
  const round = async (context: JobContext) => {
    const { store } = context
    const { waiting } = stateOf(store)
    const found = due(context)
    waiting.set(name, (waiting.get(name) ?? 0) + found.length)
    const take = async (record: T) => {
      try {
        await each(context, record)
      } catch (error) {
        noteFailure(store, name, record.id, error)
      }
      waiting.set(name, waiting.get(name)! - 1)
    }
    if (sideBySide) await Promise.all(found.map(take))
    else for (const record of found) await take(record)
  }
  return register(name, everySeconds, round, sideBySide)
}

/** No round begins while the last one runs, unless they may overlap. */
function register(name: string, everySeconds: number, round: Run, mayOverlap = false): Run {
  const run: Run = async (context) => {
    const { running } = stateOf(context.store)
    if (mayOverlap) return round(context)
    if (running.has(name)) return
    running.add(name)
    try {
      await round(context)
    } finally {
      running.delete(name)
    }
  }
  jobs.push({ name, everySeconds, run })
  return run
}

function noteFailure(store: Store, name: string, record_id: string, error: unknown) {
  console.error(`The job "${name}" failed${record_id && ` on record ${record_id}`}:`, error)
  const message = String((error as Error)?.message ?? error).slice(0, 500)
  const note = () => {
    store.insert(jobFailures, { job: name, record_id, message })
    for (const { id } of store.list(jobFailures, {}, { order: '-created_at', offset: KEPT_FAILURES, limit: 50 }))
      store.remove(jobFailures, id)
  }
  try {
    note()
  } catch {
    // Nobody waits for a job, so this would end the process.
    stateOf(store).noteLater = note
  }
}

const HOUR_SECONDS = 3600
const isRare = (everySeconds: number) => everySeconds >= HOUR_SECONDS
const CHECK_RARE_SECONDS = 60

/** Returns the function that stops them. */
export function startJobs(store: Store, files: Files) {
  const state = stateOf(store)
  const begin = async ({ name, everySeconds, run }: (typeof jobs)[number]) => {
    const now = new Date()
    const at = now.toISOString()
    try {
      state.noteLater?.()
      state.noteLater = null
    } catch {
      // Without room a job would only do again and again, and perhaps pay for, what it can't keep.
      return
    }
    try {
      if (isRare(everySeconds)) {
        const last = store.get(jobRuns, name)
        // A moment from a clock that was ahead says nothing.
        if (last && last.at <= at && now.getTime() - Date.parse(last.at) < everySeconds * 1000) return
        store.put(jobRuns, { id: name, at })
      }
      state.lastRuns.set(name, at)
      await run({ store, files, now })
    } catch (error) {
      noteFailure(store, name, '', error)
    }
  }
  const timers = jobs.map((one) =>
    setInterval(() => begin(one), (isRare(one.everySeconds) ? CHECK_RARE_SECONDS : one.everySeconds) * 1000),
  )
  return () => timers.forEach(clearInterval)
}

/** Every job with its last run, and how many records wait for one. */
export function jobStates(store: Store) {
  const { lastRuns, waiting } = stateOf(store)
  const states = jobs.map(({ name, everySeconds }) => ({
    name,
    everySeconds,
    lastRun: lastRuns.get(name) ?? store.get(jobRuns, name)?.at ?? null,
    failures: store.count(jobFailures, { job: name }),
  }))
  return { jobs: states, waiting: [...waiting.values()].reduce((sum, count) => sum + count, 0) }
}

const FAILURES_SHOWN_MS = 7 * 86_400_000

/** The failures of the last week, newest first. */
export const recentFailures = (store: Store, now: Date) =>
  store.list(
    jobFailures,
    { created_at: { from: new Date(now.getTime() - FAILURES_SHOWN_MS).toISOString() } },
    { order: '-created_at' },
  )
