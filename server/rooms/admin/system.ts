/*
 * Answers the operator's System page: which version runs, how the jobs fare, how large the
 * database and disk are, and which settings and features are there. Most values are read anew on
 * each request. The table sizes are the exception: they are costly, so a measurement is kept per
 * store for an hour and shared between requests. Where the details of the checkout or the build
 * cannot be read, the page shows null and still loads.
 */
import { readFileSync, statfsSync } from 'node:fs'
import { join } from 'node:path'
import { pluralize } from '@/lib/base/text'
import { aiCalls } from '../../ai/log'
import { aiSettings, hasProvider } from '../../ai/settings'
import { asyncRoute } from '../../app'
import { forEachStore } from '../../cache'
import { jobStates, recentFailures } from '../../jobs'
import { contactUrl } from '../../settings'
import type { Store } from '../../store'
import { collections } from '../../store/collection'
import type { KindSize } from '../../store/reader'
import { FEATURES, MADE } from '../assistant/features'

/** Which settings are set. Their values stay on the server. */
const integrations = () => {
  const { adminKey, modelsFile } = aiSettings()
  // All the names given must be set, and an empty value counts as not set: a mail address without
  // a sender is no working mail.
  const isSet = (...names: string[]) => names.every((name) => Boolean(process.env[name]))
  return {
    model_provider: hasProvider(),
    provider_admin_key: Boolean(adminKey),
    model_price_list: Boolean(modelsFile),
    mail: isSet('MAIL_URL', 'MAIL_FROM'),
    push_contact: Boolean(contactUrl()),
    exercise_catalogue: isSet('EXERCISE_CATALOGUE_URL', 'EXERCISE_CATALOGUE_KEY'),
    public_address: isSet('PUBLIC_URL'),
    payment_service: false,
  }
}

const readIfThere = (file: string) => {
  try {
    return readFileSync(file, 'utf8').trim()
  } catch {
    // A missing file is normal here, for instance on a server without a repository, and must not
    // make the whole page fail.
    return null
  }
}

/** The commit that is checked out, where the server runs from a copy of the repository. */
function revision(): string | null {
  // HEAD holds either the commit itself or a line such as "ref: refs/heads/main". In the second
  // case the commit is read from the file .git/refs/heads/main. If neither gives a text, the
  // result is null.
  const head = readIfThere('.git/HEAD')
  const branch = /^ref: (.+)$/.exec(head ?? '')?.[1]
  return ((branch ? readIfThere(join('.git', branch)) : head) ?? '').slice(0, 10) || null
}

/**
 * Takes the name of the main script from the built page: "assets/index-Ab12.js" gives
 * "index-Ab12".
 */
const bundle = () =>
  /assets\/(index-[\w-]+)\.js/.exec(readIfThere(join(process.env.BUILD_DIR ?? 'dist', 'index.html')) ?? '')?.[1] ?? null

function diskOf(folder: string) {
  // `bavail` is what ordinary processes may still use, which can be less than all free blocks.
  // Total minus free is therefore not exactly what files take up.
  const { bsize, blocks, bavail } = statfsSync(folder)
  return { total_bytes: bsize * blocks, free_bytes: bsize * bavail }
}

/** "every 2 s", "every 10 min", "every 7 days" */
function interval(seconds: number) {
  // Values are rounded to the unit chosen: 90 seconds read "every 2 min", and 5400 seconds "every
  // 2 h".
  if (seconds < 60) return `every ${seconds} s`
  if (seconds < 3600) return `every ${Math.round(seconds / 60)} min`
  return seconds < 86_400
    ? `every ${Math.round(seconds / 3600)} h`
    : `every ${pluralize(Math.round(seconds / 86_400), 'day')}`
}

const LARGEST = 15
/**
 * Each name must be a registered collection, since the route looks it up without a check for a
 * missing one.
 */
const COUNTED = [
  'organizations',
  'users',
  'clients',
  'programs',
  'workouts',
  'workout_logs',
  'nutrition_plans',
  'form_submissions',
  'chat_messages',
  'uploads',
  'ai_calls',
  'audit_events',
]

const SIZES_KEPT_MS = 3_600_000
/**
 * Kept per store, so that one database is not described with the sizes of another.
 */
const sizesOf = forEachStore(() => ({ at: 0, kinds: null as Promise<KindSize[]> | null }))

/** The page asks every minute, and reading the whole database takes seconds. */
function keptSizes(store: Store, now: Date): Promise<KindSize[]> {
  const kept = sizesOf(store)
  // The promise is kept, not its result. Requests that arrive while the first is still measuring
  // wait for the same reading and start none of their own.
  if (kept.kinds && now.getTime() - kept.at < SIZES_KEPT_MS) return kept.kinds
  kept.at = now.getTime()
  // A failed reading is forgotten, so the next request tries again at once and does not get the
  // same error for an hour. Those already waiting still receive the error.
  kept.kinds = store.sizes().catch((error) => {
    kept.kinds = null
    throw error
  })
  return kept.kinds
}

asyncRoute('GET', '/admin/system', 'operator', async ({ store, files, origin, now }) => {
  const { bytes, version } = store.about()
  // This array is shared with later requests, so it is sorted below with `toSorted`, which leaves
  // it as it is.
  const kinds = await keptSizes(store, now)
  const { jobs, waiting } = jobStates(store)
  const failures = recentFailures(store, now)
  // Undefined when no AI call was ever logged; the page then gets null.
  const [lastCall] = store.list(aiCalls, {}, { order: '-created_at', limit: 1 })
  return {
    app: {
      runtime: `Node.js ${process.versions.node}`,
      env: process.env.NODE_ENV ?? 'production',
      debug: false,
      git_sha: revision(),
      frontend_bundle: bundle(),
      url: origin,
      timezone: Intl.DateTimeFormat().resolvedOptions().timeZone,
    },
    queue: {
      jobs: waiting,
      failed: failures.length,
      last_system_event_at:
        jobs
          .flatMap(({ lastRun }) => lastRun ?? [])
          .sort()
          .at(-1) ?? null,
      last_ai_call_at: lastCall?.created_at ?? null,
      recent_failures: failures.slice(0, 10).map(({ id, job, created_at, message }) => ({
        id,
        queue: job,
        failed_at: created_at,
        exception: message,
      })),
    },
    database: {
      size_bytes: bytes,
      driver: 'libSQL',
      server: `SQLite ${version}`,
      tables: kinds
        .toSorted((a, b) => b.bytes - a.bytes)
        .slice(0, LARGEST)
        .map((kind) => ({ table: kind.kind, bytes: kind.bytes, rows: kind.rows })),
    },
    disk: diskOf(files.folder),
    integrations: integrations(),
    counts: Object.fromEntries(COUNTED.map((kind) => [kind, store.count(collections.get(kind)!)])),
    schedule: jobs.map(({ name, everySeconds, lastRun, failures }) => ({
      command: name,
      expression: interval(everySeconds),
      last_run_at: lastRun,
      failures,
    })),
    ai_features: Object.entries(FEATURES).map(([slug, { name }]) => ({
      slug,
      name,
      active: MADE.includes(slug),
    })),
  }
})
