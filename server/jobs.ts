import type { Files } from './files'
import type { Immediate, Row, Store } from './store'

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
const jobs: { everySeconds: number; run: Run }[] = []

/** Registers a job whose records each get a transaction of their own. Returns one round of it, for tests. */
export const job = <T extends Row, Result>(declared: Job<T, Result & Immediate<Result>>): Run =>
  asyncJob({
    ...declared,
    each: async (context, record) => context.store.transaction<Result>(() => declared.each(context, record)),
    sideBySide: true,
  })

/**
 * For jobs that wait for something; they call `store.transaction` themselves. Records are taken one after another, and
 * no round begins while the last one runs, unless the job says `sideBySide`.
 */
export function asyncJob<T extends Row>(declared: Job<T, Promise<unknown>> & { sideBySide?: boolean }): Run {
  const { name, everySeconds, due, each, sideBySide } = declared
  let isRunning = false

  async function run(context: JobContext) {
    const attempt = async (record: T) => {
      try {
        await each(context, record)
      } catch (error) {
        console.error(`The job "${name}" failed on record ${record.id}:`, error)
      }
    }
    if (sideBySide) return void (await Promise.all(due(context).map(attempt)))
    if (isRunning) return
    isRunning = true
    try {
      for (const record of due(context)) await attempt(record)
    } finally {
      isRunning = false
    }
  }

  jobs.push({ everySeconds, run })
  return run
}

/** Returns the function that stops them. */
export function startJobs(store: Store, files: Files) {
  const timers = jobs.map(({ everySeconds, run }) =>
    setInterval(() => run({ store, files, now: new Date() }).catch(console.error), everySeconds * 1000),
  )
  return () => timers.forEach(clearInterval)
}
