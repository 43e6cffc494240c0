import { ZodError, type z } from 'zod'
import { shiftIsoDate, toIsoDate } from '@/lib/base/dates'
import type { Route } from '../app'
import { Refusal } from '../errors'

/*
 * Works out a request that a route accepts, without being told anything about the route: its fields are the keys that
 * the handler reads, their types are what its schema complains about, and ids and documents come from real records.
 */

export type Path = PropertyKey[]
export type Sample = { kind: string; record: Record<string, unknown> }

/** `input` is the body, or for a GET or DELETE the query. */
export interface Probe {
  route: Route
  params: Record<string, string>
  input: Record<string, unknown>
}

/** Runs the handler and takes back what it wrote. Returns what it threw. */
export type Attempt = (probe: Probe) => Promise<unknown>

export interface Example extends Probe {
  isAccepted: boolean
  /** Every place in the input that the handler may read, parents before their children. */
  paths: Path[]
}

export async function exampleFor(route: Route, samples: Sample[], attempt: Attempt): Promise<Example> {
  const read = new Map<string, Path>()
  const watching: Attempt = (probe) => attempt({ ...probe, input: watched(probe.input, [], read) })

  let best: Settled | undefined
  for (const target of targetsOf(route, samples)) {
    const probe = { route, params: paramsFor(route, target), input: best?.probe.input ?? {} }
    const found = await settle(probe, [target, ...samples], watching)
    if (!best || rank(found) > rank(best)) best = found
    if (!found.error) break
  }
  if (!best) throw new Error('There are no samples')

  // Some routes need one of their optional fields; once that is found, the others are added.
  if (best.error) best = await grow(best, read, watching, ({ error }) => !error)
  const least = rank(best)
  const { probe, error } = await grow(
    best,
    read,
    watching,
    (one) => rank(one) >= least && !(one.error instanceof ZodError),
  )
  const hasParent = (path: Path) => typeof valueAt(probe.input, path.slice(0, -1)) === 'object'
  const paths = new Map(
    [...read.values(), ...pathsIn(probe.input)].filter(hasParent).map((path) => [path.join(), path]),
  )
  return { ...probe, isAccepted: !error, paths: [...paths.values()].sort((a, b) => a.length - b.length) }
}

/** Adds the keys that were read but not sent, one by one. Each may bring new keys to the end of the map. */
async function grow(start: Settled, read: Map<string, Path>, attempt: Attempt, isKept: (grown: Settled) => boolean) {
  let best = start
  for (const path of read.values()) {
    const { probe, known } = best
    if (valueAt(probe.input, path) !== undefined || !valueAt(probe.input, path.slice(0, -1))) continue
    for (const value of [...candidatesFor(path, known).slice(0, 3), UNKNOWN]) {
      const grown = await repair({ ...probe, input: withValue(probe.input, path, value) }, known, attempt)
      if (!isKept(grown)) continue
      best = grown
      break
    }
  }
  return best
}

interface Settled {
  probe: Probe
  known: Sample[]
  error: unknown
}

const rank = ({ error }: Settled) => (!error ? 2 : error instanceof Refusal && error.status === 404 ? 0 : 1)

/** Stands for a value of a type that is not known yet: the schema will say. */
const UNKNOWN = false

const parametersOf = ({ segments }: Route) => segments.filter((one) => one.startsWith(':')).map((one) => one.slice(1))

/** The records that the path may be about, first those whose kind is named like it. */
function targetsOf(route: Route, samples: Sample[]): Sample[] {
  const words = route.segments.join('-').split('-')
  const likeness = ({ kind }: Sample) => kind.split('_').filter((word) => words.includes(word)).length
  const sorted = samples.toSorted((a, b) => likeness(b) - likeness(a))
  return parametersOf(route).length > 0 ? sorted : sorted.slice(0, 1)
}

function paramsFor(route: Route, { record }: Sample) {
  const names = parametersOf(route)
  const ownerOr = (name: string, index: number) =>
    name === 'id' && index < names.length - 1 ? record.client_id : record[name === 'orgId' ? 'org_id' : name]
  return Object.fromEntries(names.map((name, index) => [name, String(ownerOr(name, index) ?? record.id)]))
}

/** Mends the input until the schema takes it, then tries other records for its ids until the handler does too. */
async function settle(probe: Probe, known: Sample[], attempt: Attempt): Promise<Settled> {
  let best = await repair(probe, known, attempt)
  let inputs = [best.probe.input]
  for (const path of pathsIn(best.probe.input).filter((one) => isId(one) && keyOf(one) !== 'org_id')) {
    if (typeof valueAt(best.probe.input, path) !== 'string') continue
    const ids = candidatesFor(path, known).slice(0, 4)
    if (ids.length > 0) inputs = inputs.flatMap((input) => ids.map((id) => withValue(input, path, id)))
  }
  for (const input of inputs.slice(0, 16)) {
    if (!best.error) break
    const other = { probe: { ...probe, input }, known, error: await attempt({ ...probe, input }) }
    if (rank(other) > rank(best)) best = other
  }
  return best
}

async function repair(probe: Probe, known: Sample[], attempt: Attempt, triesLeft = 8): Promise<Settled> {
  const error = await attempt(probe)
  if (!(error instanceof ZodError) || triesLeft === 0) return { probe, known, error }
  const mend = (input: Probe['input'], issue: z.core.$ZodIssue): Probe['input'] => {
    const branch = issue.code === 'invalid_union' && issue.errors.at(-1)
    if (branch) return branch.map((one) => ({ ...one, path: [...issue.path, ...one.path] })).reduce(mend, input)
    return issue.path.length > 0 ? withValue(input, issue.path, valueFor(issue, known)) : input
  }
  return repair({ ...probe, input: error.issues.reduce(mend, probe.input) }, known, attempt, triesLeft - 1)
}

const tomorrow = shiftIsoDate(toIsoDate(new Date()), 1)
const OF_FORMAT: Record<string, string> = {
  date: tomorrow,
  datetime: `${tomorrow}T09:00:00Z`,
  time: '09:00',
  email: 'somebody@test.example',
}
const OF_TYPE: Record<string, unknown> = { boolean: false, array: [UNKNOWN], object: {}, record: { 1: UNKNOWN } }

function valueFor(issue: z.core.$ZodIssue, known: Sample[]): unknown {
  if (issue.code === 'invalid_value') return issue.values[0]
  if (issue.code === 'invalid_format') return OF_FORMAT[issue.format]
  if (issue.code === 'too_small') return issue.origin === 'array' ? [UNKNOWN] : Number(issue.minimum)
  if (issue.code !== 'invalid_type') return candidatesFor(issue.path, known)[0]
  if (issue.expected !== 'string') return OF_TYPE[issue.expected] ?? 1
  return candidatesFor(issue.path, known).find((value) => typeof value === 'string' && isId(issue.path)) ?? 'Some text'
}

const keyOf = (path: Path) => String(path.findLast((key) => typeof key === 'string'))
const isId = (path: Path) => /(^ids|_ids?|_path)$/.test(keyOf(path))

/** What records hold under this key; for `phase_id` or `phase_ids` also the ids of all kinds of phases. */
function candidatesFor(path: Path, known: Sample[]): unknown[] {
  const key = keyOf(path).replace(/ids$/, 'id')
  const held = known.map(({ record }) => record[key]).filter((value) => value !== null && value !== undefined)
  const words = key.endsWith('_id') ? key.split('_') : []
  const named = known
    .filter(({ kind }) => words.some((word) => kind.endsWith(`${word}s`)))
    .map(({ record }) => record.id)
  return [...new Set([...held.slice(0, 1), ...named, ...held])].map(shortened)
}

/** One item of every list shows its shape. */
function shortened(value: unknown): unknown {
  if (Array.isArray(value)) return value.slice(0, 1).map(shortened)
  if (typeof value !== 'object' || value === null) return value
  return Object.fromEntries(Object.entries(value).map(([key, part]) => [key, shortened(part)]))
}

/** The same value, which notes every key that is asked of it. */
function watched<T>(value: T, path: Path, read: Map<string, Path>): T {
  if (typeof value !== 'object' || value === null) return value
  if (Array.isArray(value)) return value.map((item, index) => watched(item, [...path, index], read)) as T
  return new Proxy(value, {
    get(target, key) {
      const part = Reflect.get(target, key)
      if (typeof key === 'symbol' || key in {} || key === 'toJSON') return part
      read.set([...path, key].join(), [...path, key])
      return watched(part, [...path, key], read)
    },
  })
}

function pathsIn(value: unknown, path: Path = []): Path[] {
  if (typeof value !== 'object' || value === null) return []
  return Object.entries(value).flatMap(([key, part]) => {
    const below = [...path, Array.isArray(value) ? Number(key) : key]
    return [below, ...pathsIn(part, below)]
  })
}

type Parts = Record<PropertyKey, unknown>

export const valueAt = (value: unknown, path: Path): unknown =>
  path.reduce((part, key) => (part as Parts | undefined)?.[key], value)

export function withValue<T>(whole: T, [key, ...rest]: Path, value: unknown): T {
  if (key === undefined) return value as T
  const copy = Array.isArray(whole) ? [...whole] : { ...(whole as Parts) }
  return Object.assign(copy, { [key]: withValue(valueAt(whole, [key]), rest, value) }) as T
}
