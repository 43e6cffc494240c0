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

/** Of what belongs to somebody: usually 250 MB. Records take up to seven times as much memory as their text. */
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

/** What was read of a long list so far. */
export class LongList {
  /** By revision, so that a record which has changed since is read again. Null doesn't meet the conditions. */
  private readonly read = new Map<number, Row | null>()
  private bytes = 0
  private readonly rowsOf: (sql: string, values: string[]) => unknown[][]

  constructor(rowsOf: LongList['rowsOf']) {
    this.rowsOf = rowsOf
  }

  /** Reads what is missing, part by part. The records are those of the moment in which it ends. */
  *records(wanted: Wanted): Generator<undefined, Row[], undefined> {
    const sql = `SELECT rowid, revision, octet_length(body) FROM ${wanted.source}`
    const places = this.rowsOf(sql, wanted.values) as Place[]
    for (const part of partsOf(places.filter(([, revision]) => !this.read.has(revision)))) {
      this.readPart(part, wanted)
      yield
    }
    return places.flatMap(([, revision]) => {
      const record = this.read.get(revision)
      // Whoever asks again gets it as it was, whatever has been done to the first one.
      return record ? { ...record } : []
    })
  }

  private readPart(part: Place[], { body, test, isOfSome }: Wanted) {
    const text = test ? `iif(${test.source}, ${body}, NULL)` : body
    const sql = `SELECT revision, ${text} FROM records WHERE rowid IN (SELECT value FROM json_each(?))`
    const rowids = JSON.stringify(part.map(([rowid]) => rowid))
    for (const [revision, text] of this.rowsOf(sql, [...(test?.values ?? []), rowids]) as [number, string | null][]) {
      this.bytes += text?.length ?? 0
      this.read.set(revision, text === null ? null : JSON.parse(text))
    }
    if (isOfSome && this.bytes > MOST_BYTES) throw tooLong()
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
