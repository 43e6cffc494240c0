import { getHeapStatistics } from 'node:v8'
import { Refusal } from '../errors'
import type { Row } from './collection'
import type { Source } from './query'

/** So much is read at once: it takes up to a quarter of a second. */
export const SHORT_BYTES = 10_000_000
/** Of records that come without their long fields, which only the database reads. */
export const SHORT_BYTES_OF_PARTS = 40_000_000

/** The length of a list with fewer and shorter records shows when it is there. */
export const MANY_RECORDS = 5000
export const LONG_RECORD = 20_000

/** Of a longer list others wait for one part at a time. */
const PART_BYTES = 1_000_000
const PART_ROWS = 1000

/** Of what belongs to somebody, in one request: usually 250 MB. Records take up to seven times as much memory as their text. */
const MOST_BYTES = getHeapStatistics().heap_size_limit / 16

const tooLong = () =>
  new Refusal(413, 'There is more in this list than the server can read. Please remove what you no longer need.')

/** Which records, what of them, and what of their JSON decides besides. */
export interface Wanted extends Source {
  body: string
  hasAllFields: boolean
  test: Source | null
  isOfSome: boolean
}

type Place = [rowid: number, revision: number, bytes: number]
/** By revision, so that a record which has changed since is read again. Null doesn't meet the conditions. */
type Known = Map<number, Row | null>

interface Records {
  rowsOf(sql: string, values: string[]): unknown[][]
}

/** What one piece of work has read of long lists so far, also before it was broken off. */
export class LongLists {
  private readonly records: Records
  private readonly known = new Map<string, Known>()
  private bytes = 0

  constructor(records: Records) {
    this.records = records
  }

  /**
   * Whether much is still to be read. What the work has written itself since it began doesn't count: that goes when the
   * work is broken off, and would be missing again and again.
   */
  isUnread(wanted: Wanted, beginning: number) {
    const before = this.missing(wanted).filter(([, revision]) => revision <= beginning)
    return before.reduce((sum, [, , bytes]) => sum + bytes, 0) > SHORT_BYTES
  }

  /** Reads what is missing, part by part. */
  *parts(wanted: Wanted): Generator<undefined> {
    for (const part of partsOf(this.missing(wanted))) {
      this.readPart(part, wanted)
      yield
    }
  }

  /** The records as they are stored at this moment. */
  list(wanted: Wanted): Row[] {
    for (const _ of this.parts(wanted));
    const known = this.knownOf(wanted)
    return this.places(wanted).flatMap(([, revision]) => {
      const record = known.get(revision)
      // Whoever asks again gets it as it was, whatever has been done to the first one.
      return record ? { ...record } : []
    })
  }

  private places({ source, values }: Wanted) {
    return this.records.rowsOf(`SELECT rowid, revision, octet_length(body) FROM ${source}`, values) as Place[]
  }

  private missing(wanted: Wanted) {
    const known = this.knownOf(wanted)
    return this.places(wanted).filter(([, revision]) => !known.has(revision))
  }

  /** Two lists of the same records share them. */
  private knownOf({ body, test }: Wanted): Known {
    const key = JSON.stringify([body, test])
    const known = this.known.get(key) ?? new Map()
    this.known.set(key, known)
    return known
  }

  private readPart(part: Place[], wanted: Wanted) {
    const { body, test, isOfSome } = wanted
    const known = this.knownOf(wanted)
    const text = test ? `iif(${test.source}, ${body}, NULL)` : body
    const sql = `SELECT revision, ${text} FROM records WHERE rowid IN (SELECT value FROM json_each(?))`
    const values = [...(test?.values ?? []), JSON.stringify(part.map(([rowid]) => rowid))]
    for (const [revision, text] of this.records.rowsOf(sql, values) as [number, string | null][]) {
      if (isOfSome) this.bytes += text?.length ?? 0
      known.set(revision, text === null ? null : JSON.parse(text))
    }
    if (this.bytes > MOST_BYTES) throw tooLong()
  }
}

function* partsOf(places: Place[]) {
  let part: Place[] = []
  let bytes = 0
  for (const place of places) {
    part.push(place)
    bytes += place[2]
    if (bytes < PART_BYTES && part.length < PART_ROWS) continue
    yield part
    part = []
    bytes = 0
  }
  if (part.length > 0) yield part
}

/** Thrown where a list is too long to be read while everybody waits. Once its parts are read, the work is begun anew. */
export class ReadFirst extends Error {
  readonly parts: Iterable<undefined>

  constructor(parts: Iterable<undefined>) {
    super('A long list has to be read in parts')
    this.parts = parts
  }
}
