import { AsyncLocalStorage } from 'node:async_hooks'

/** A record that is there or gone since a request has made or removed it. */
export interface Trace {
  kind: string
  id: string
  isGone?: boolean
}
/** What the running request has made and removed so far. */
export const traces = new AsyncLocalStorage<Trace[]>()

/** For each kind that was read: the ids, clients, parents or keys it was searched by, or null for all of it. */
export type Reads = Map<string, Set<string> | null>

/** Told of a written or removed record: its id, and the client, parent and key it names. */
export type ChangeListener = (owners: string[]) => void

/** What a store has read and changed, for the caches in `cache.ts`. */
export class Changes {
  count = 0
  private readonly lastOfKind = new Map<string, number>()
  private readonly listeners = new Map<string, ChangeListener[]>()
  private readonly watches: { reads: Reads; isByOwner: boolean }[] = []

  /** A number that differs after any change to records of this kind. Counts as reading all of them. */
  versionOf(kind: string): number {
    this.noteRead(kind)
    return this.lastOfKind.get(kind) ?? 0
  }

  /**
   * Does some reading, and tells what it was made from: when none of it has changed, neither has the result. For whom it
   * was asked is only noted when that is wanted: long lists name thousands.
   */
  watchReads<T>(work: () => T, isByOwner = false): { result: T; reads: Reads; isUnchanged: () => boolean } {
    const reads: Reads = new Map()
    const before = this.count
    this.watches.push({ reads, isByOwner })
    try {
      const result = work()
      const [after, kinds] = [this.count, [...reads.keys()]]
      const isUnchanged = () => before === after && kinds.every((kind) => this.versionOf(kind) <= after)
      return { result, reads, isUnchanged }
    } finally {
      this.watches.pop()
    }
  }

  listen(kind: string, listener: ChangeListener) {
    this.listeners.set(kind, [...(this.listeners.get(kind) ?? []), listener])
  }

  noteRead(kind: string, owners: string[] | null = null) {
    for (const { reads, isByOwner } of this.watches) addReads(reads, kind, isByOwner ? owners : null)
  }

  noteChange(kind: string, owners: string[]) {
    this.lastOfKind.set(kind, ++this.count)
    for (const listener of this.listeners.get(kind) ?? []) listener(owners)
  }
}

export function addReads(reads: Reads, kind: string, owners: Iterable<string> | null) {
  const known = reads.get(kind)
  if (owners === null) reads.set(kind, null)
  else if (known === undefined) reads.set(kind, new Set(owners))
  else if (known) for (const owner of owners) known.add(owner)
}
