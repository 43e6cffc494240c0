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
  /** Writes down the last failure that could not be, as on a full disk. */
  noteLater: null as (() => void) | null,
}))

/** Registers a job whose records each get a transaction of their own. Returns one round of it, for tests. */
export const job = <T extends Row, Result>(declared: Job<T, Result & Immediate<Result>>): Run =>
  asyncJob({
    ...declared,
    each: async (context, record) => context.store.transaction<Result>(() => declared.each(context, record)),
    sideBySide: true,
  })

/**
 * For what everybody has thousands of, or what is long: others get their turn after each record, so a record is only
 * known by its id until its own turn comes.
 */
export const jobInTurns = (declared: {
  name: string
  everySeconds: number
  due: (context: JobContext) => string[]
  each: (context: JobContext, id: string) => void
}): Run =>
  asyncJob({
    ...declared,
    due: (context) => declared.due(context).map((id) => ({ id })),
    each: async (context, { id }) => {
      await nextRound()
      context.store.transaction(() => declared.each(context, id))
    },
  })

/**
 * For jobs that wait for something; they call `store.transaction` themselves. Records are taken one after another, and
 * no round begins while the last one runs, unless the job says `sideBySide`.
 */
export function asyncJob<T extends Row>(declared: Job<T, Promise<unknown>> & { sideBySide?: boolean }): Run {
  const { name, everySeconds, due, each, sideBySide } = declared
  let isRunning = false

  async function run(context: JobContext) {
    const { waiting } = stateOf(context.store)
    const attempt = async (record: T) => {
      try {
        await each(context, record)
      } catch (error) {
        noteFailure(context.store, name, record.id, error)
      } finally {
        waiting.set(name, (waiting.get(name) ?? 1) - 1)
      }
    }
    const find = () => {
      const found = due(context)
      waiting.set(name, (waiting.get(name) ?? 0) + found.length)
      return found
    }
    if (sideBySide) return void (await Promise.all(find().map(attempt)))
    if (isRunning) return
    isRunning = true
    try {
      for (const record of find()) await attempt(record)
    } finally {
      isRunning = false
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
        if (last && now.getTime() - Date.parse(last.at) < everySeconds * 1000) return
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
