import type { Collection, Field, Row, Store } from './store'
import { addReads, type Reads } from './store/changes'
import type { ListOptions } from './store/query'

/*
 * What would take long to read again and again is cached in memory, and read anew only where a record has changed.
 * The store says so for every write, also for one that is taken back, so what is cached is always right.
 */

/**
 * What was worked out from the records of each owner: a client, or whomever the records name as their parent or key.
 * `read` gets the owners that are missing and returns what it found by owner; the cache learns its sources from what
 * that reads. A change to an owner's record drops that owner's entry, so no entry may depend on another owner's records.
 * A change to a shared record that was read, such as a library workout, drops all. `read` may leave out what is long
 * past, since that only gets older. What depends on the day in other ways `isOfDay`, and is read anew on the next.
 */
export function cachedByOwner<Found>(
  read: (store: Store, owners: string[], now: Date) => Map<string, Found>,
  { isOfDay = false } = {},
) {
  const cacheOf = forEachStore(() => ({
    day: '',
    entries: new Map<string, Found | undefined>(),
    everAsked: new Set<string>(),
    sources: new Map() as Reads,
  }))

  return (store: Store, owners: string[], now = new Date()): ((owner: string) => Found | undefined) => {
    const cache = cacheOf(store)
    const { entries, everAsked, sources } = cache
    const day = isOfDay ? now.toISOString().slice(0, 10) : ''
    if (day !== cache.day) entries.clear()
    cache.day = day
    const dropChanged = (kind: string, changed: string[]) => {
      const own = changed.filter((owner) => everAsked.has(owner))
      for (const owner of own) entries.delete(owner)
      const searched = sources.get(kind)
      if (own.length === 0 && (!searched || changed.some((id) => searched.has(id)))) entries.clear()
    }

    const missing = owners.filter((owner) => !entries.has(owner))
    if (missing.length > 0) {
      const { result, reads } = store.changes.watchReads(() => read(store, missing, now), true)
      for (const [kind, searched] of reads) {
        if (!sources.has(kind)) store.changes.listen(kind, (changed) => dropChanged(kind, changed))
        addReads(sources, kind, searched)
      }
      for (const owner of missing) {
        entries.set(owner, result.get(owner))
        everAsked.add(owner)
      }
    }
    // A cache that is made from this one depends on the same kinds.
    for (const kind of sources.keys()) store.changes.noteRead(kind)
    const asked = new Map(owners.map((owner) => [owner, entries.get(owner)]))
    return (owner) => asked.get(owner)
  }
}

/** A small part of every record of a kind, by id. Long fields that it needs none of are best not even read. */
export function cachedOfAll<T extends Row, Part>(
  of: Collection<T>,
  partOf: (record: T) => Part,
  without: Field<T>[] = [],
) {
  const options: ListOptions<T> = { without }
  const cacheOf = forEachStore((store) => {
    const parts = new Map(store.list(of, {}, options).map((record) => [record.id, partOf(record)]))
    const changed = new Set<string>()
    store.changes.listen(of.name, ([id = '']) => changed.add(id))
    return { changed, parts }
  })

  return (store: Store): ReadonlyMap<string, Part> => {
    store.changes.noteRead(of.name)
    const { changed, parts } = cacheOf(store)
    if (changed.size > 0) {
      for (const id of changed) parts.delete(id)
      for (const record of store.list(of, { id: [...changed] } as never, options)) parts.set(record.id, partOf(record))
      changed.clear()
    }
    return parts
  }
}

const RESPONSE_LIFE_MS = 30_000
const MAX_RESPONSES = 200
/** Years of one client's logs are a few megabytes. */
const MAX_BYTES = 64_000_000

type Parts = Uint8Array<ArrayBuffer>[]

interface CachedResponse {
  /** As they are sent: putting a long list into bytes takes as long as sending it. */
  parts: Parts
  at: number
  isUnchanged: () => boolean
}

const responsesOf = forEachStore(() => new Map<string, CachedResponse>())

/**
 * A response that was given before, as long as no record of a kind that it was made from has changed. Responses also speak
 * of "today" and "three hours ago", so none is given for longer than half a minute.
 */
export function cachedResponse(store: Store, key: string, now: Date): Parts | undefined {
  const known = responsesOf(store).get(key)
  const age = known ? now.getTime() - known.at : -1
  return known && age >= 0 && age < RESPONSE_LIFE_MS && known.isUnchanged() ? known.parts : undefined
}

/** Keeps a response. `isUnchanged` is that of the reading it was made from. */
export function cacheResponse(store: Store, key: string, now: Date, parts: Parts, isUnchanged: () => boolean) {
  const responses = responsesOf(store)
  responses.delete(key)
  responses.set(key, { parts, at: now.getTime(), isUnchanged })
  const bytesOf = (response: CachedResponse) => response.parts.reduce((sum, part) => sum + part.length, 0)
  let total = [...responses.values()].reduce((sum, response) => sum + bytesOf(response), 0)
  for (const [oldest, response] of responses) {
    if (responses.size <= MAX_RESPONSES && total <= MAX_BYTES) break
    responses.delete(oldest)
    total -= bytesOf(response)
  }
}

/** State in memory that belongs to one database: tests run many side by side. */
export function forEachStore<Cache>(create: (store: Store) => Cache) {
  const stores = new WeakMap<Store, Cache>()
  return (store: Store): Cache => {
    const known = stores.get(store)
    if (known) return known
    const cache = create(store)
    stores.set(store, cache)
    return cache
  }
}
