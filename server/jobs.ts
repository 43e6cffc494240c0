import type { Files } from './files'
import type { Store } from './store'

export interface JobContext {
  store: Store
  files: Files
}

type Job = (context: JobContext, now: Date) => void | Promise<void>
const jobs: { everyMs: number; job: Job }[] = []

/** Work that comes due by itself, such as a message planned for today. Registered by the rooms. */
export function every(seconds: number, job: Job) {
  jobs.push({ everyMs: seconds * 1000, job })
}

export function startJobs(context: JobContext) {
  const timers = jobs.map(({ everyMs, job }) =>
    setInterval(async () => {
      try {
        await job(context, new Date())
      } catch (error) {
        console.error(error)
      }
    }, everyMs),
  )
  return () => timers.forEach(clearInterval)
}
