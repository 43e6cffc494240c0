import { COLUMNS, type Collection, type Column, type Field, type Row } from './collection'

const ANY = { isAny: true } as const

/** An optional filter: when missing or empty it leaves the list as it is. A bare `undefined` in a `where` throws. */
export const ifGiven = <Value>(value: Value | undefined): Value | typeof ANY =>
  value === undefined || value === '' ? ANY : value

/** Both ends are included, and either may be left open (missing or empty). */
type Range = { from?: string | undefined; to?: string | undefined }

/** Patterns that a text fits all of: see `holding` and `beginning`. */
type Patterns = { like: readonly string[] }

const escaped = (text: string) => text.replace(/[\\%_]/g, '\\$&')

/** The database refuses longer patterns, and too many of them. */
const shortened = (text: string) => escaped(text.slice(0, 500))

/** Each of these words stands somewhere in the text. */
export const holding = (words: readonly string[]): string[] => words.slice(0, 50).map((word) => `%${shortened(word)}%`)
export const beginning = (text: string) => `${shortened(text)}%`

/** For each field a value, a list of values or a range. `null` finds the records that lack the field. */
export type Where<T> = { [K in keyof T]?: Exclude<T[K], undefined> | readonly T[K][] | Range | Patterns | typeof ANY }

export type Order<T> = Field<T> | `-${Field<T>}`

export interface ListOptions<T> {
  /** Field to sort by, with "-" in front for descending; several are applied in turn. Default: oldest first. */
  order?: Order<T> | Order<T>[]
  /** The database cuts the page. In the order of the kind's `day` it reads nothing but the records of that page. */
  limit?: number
  offset?: number
  /** Long fields that nobody looks at: the records come without them. */
  without?: LeftOut<T>[]
}

/** A field; or the place inside one where a file may stand as text, which is then empty. */
export type LeftOut<T> = Field<T> | `${Field<T>}.${string}`

/** The part of a statement from the table's name to the end of the condition, and the values in it. */
export interface Source {
  source: string
  values: string[]
}

export interface Search extends Source {
  /** The same by the indexed columns alone, which finds more and reads no JSON; and what of the JSON decides besides. */
  rough: Source
  test: Source | null
  /** It asks for the records of somebody, and not for those of all. */
  isOfSome: boolean
  /** What the search starts from: it can only find records that have one of these as id, client, parent or key. */
  owners: string[] | null
}

/** From the narrowest on. The database has no statistics, and would as soon go through a whole organisation. */
const NARROWEST = ['id', 'client', 'parent', 'key', 'org', 'day'] as const

export function searchFor<T extends Row>(of: Collection<T>, where: Where<T>): Search {
  const wishes = Object.entries(where)
    .filter(([, wanted]) => wanted !== ANY && !(isRange(wanted) && !wanted.from && !wanted.to))
    .filter(([, wanted]) => !(isPatterns(wanted) && wanted.like.length === 0))
    .map(([field, wanted]): Wish => {
      if (wanted === undefined) throw new Error(`"${field}" is undefined in a search for ${of.name}: use ifGiven()`)
      return { field, wanted, column: columnOf(of, field) }
    })
  const indexed = wishes.filter(({ wanted }) => !(Array.isArray(wanted) ? wanted.includes(null) : wanted === null))
  // A pattern goes through a whole index, which only beats going through the records.
  const isExact = ({ wanted }: Wish) => !isPatterns(wanted)
  const byColumn = NARROWEST.flatMap((column) => indexed.filter((wish) => wish.column === column))
  const leading = byColumn.find(isExact) ?? byColumn[0]

  const byColumns = { parts: ['kind = ?'], values: [of.name] }
  const byFields: typeof byColumns = { parts: [], values: [] }
  for (const wish of wishes) {
    // A "+" keeps a column's index out of the choice. The day is the second half of the other indexes.
    const mayUseIndex = wish === leading || (wish.column === 'day' && leading?.column !== 'id')
    const subject = wish.column ? `${mayUseIndex ? '' : '+'}${wish.column}` : textOf(wish.field)
    const [part, ...more] = condition(subject, wish.wanted)
    const same = wish.column ? byColumns : byFields
    same.parts.push(part)
    same.values.push(...more)
  }
  const index = leading?.column && leading.column !== 'id' ? ` INDEXED BY by_${leading.column}` : ''
  const isByOwner =
    leading && leading.column !== 'org' && leading.column !== 'day' && !isRange(leading.wanted) && isExact(leading)
  const rough = { source: `records${index} WHERE ${byColumns.parts.join(' AND ')}`, values: byColumns.values }
  const test = byFields.parts.length > 0 ? { source: byFields.parts.join(' AND '), values: byFields.values } : null
  return {
    source: test ? `${rough.source} AND ${test.source}` : rough.source,
    values: test ? [...rough.values, ...test.values] : rough.values,
    rough,
    test,
    isOfSome: byColumn.some(({ column }) => column !== 'day'),
    owners: isByOwner ? (Array.isArray(leading.wanted) ? leading.wanted : [leading.wanted]).map(String) : null,
  }
}

interface Wish {
  field: string
  wanted: unknown
  column: Column | 'id' | undefined
}

const columnOf = <T extends Row>(of: Collection<T>, field: string) =>
  field === 'id' ? 'id' : COLUMNS.find((column) => of[column] === field)

function condition(subject: string, wanted: unknown): [string, ...string[]] {
  if (wanted === null) return [`${subject} IS NULL`]
  if (Array.isArray(wanted)) {
    // One text parameter for the whole list, so that the statement is the same for any number of ids.
    const isListed = `${subject} IN (SELECT value FROM json_each(?))`
    const listed = JSON.stringify(wanted.filter((one) => one !== null && one !== undefined).map(String))
    return [wanted.includes(null) ? `(${isListed} OR ${subject} IS NULL)` : isListed, listed]
  }
  if (isPatterns(wanted)) return [wanted.like.map(() => `${subject} LIKE ? ESCAPE '\\'`).join(' AND '), ...wanted.like]
  if (!isRange(wanted)) return [`${subject} = ?`, String(wanted)]
  const { from = '', to } = wanted
  return to ? [`${subject} BETWEEN ? AND ?`, from, to] : [`${subject} >= ?`, from]
}

const isRange = (wanted: unknown): wanted is Range =>
  typeof wanted === 'object' && wanted !== null && !Array.isArray(wanted) && ('from' in wanted || 'to' in wanted)

const isPatterns = (wanted: unknown): wanted is Patterns =>
  typeof wanted === 'object' && wanted !== null && 'like' in wanted

/** The database gives up on JSON that is nested too deeply; one such record must not fail everybody's list. */
const ifReadable = (expression: string) => `iif(json_valid(body), ${expression}, NULL)`

export function pathOf(field: string) {
  if (!/^\w+(\.\w+)*$/.test(field)) throw new Error(`"${field}" is no name of a field`)
  return `'$.${field}'`
}

/** The SQL for a field of the JSON. */
export const fieldSql = (field: string) => ifReadable(`body ->> ${pathOf(field)}`)

export const isField = (name: string) => !name.includes('.')

/** The SQL for a record's JSON, without what is left out. */
export function bodySql(without: string[] = []) {
  if (without.length === 0) return 'body'
  const fields = without.filter(isField).map(pathOf)
  const places = without.filter((name) => !isField(name)).map(pathOf)
  const rest = fields.length > 0 ? `iif(json_valid(body), json_remove(body, ${fields.join(', ')}), body)` : 'body'
  return places.reduce((sql, place) => {
    // Most records have no file, and finding that out by its first letters is quick.
    const hasFile = `instr(body, '"data:') AND json_valid(body) AND body ->> ${place} GLOB 'data:*'`
    return `iif(${hasFile}, json_replace(${sql}, ${place}, ''), ${sql})`
  }, rest)
}

/** A field as `String` would write it, so that "true" and "3" from a URL find their records too. */
function textOf(field: string) {
  const path = pathOf(field)
  const booleans = "WHEN 'true' THEN 'true' WHEN 'false' THEN 'false'"
  return ifReadable(`CASE json_type(body, ${path}) ${booleans} ELSE CAST(body ->> ${path} AS TEXT) END`)
}

export const orderOf = <T extends Row>({ order }: ListOptions<T>): Order<T>[] =>
  order === undefined ? ['created_at' as Order<T>] : Array.isArray(order) ? order : [order]

const sortKeys = (order: string[]) =>
  [...order, 'id'].map((entry) => ({ field: entry.replace(/^-/, ''), isDescending: entry.startsWith('-') }))

/** The same order as `comparison`, in SQL. */
export const orderSql = <T extends Row>(of: Collection<T>, order: Order<T>[]) =>
  sortKeys(order)
    .map(
      ({ field, isDescending }) => `${columnOf(of, field) ?? fieldSql(field)} ${isDescending ? 'DESC' : 'NULLS LAST'}`,
    )
    .join(', ')

/** Sorts by fields in turn; texts by their code units, missing values last, equal records by id so that pages are stable. */
export function comparison<T extends Row>(order: Order<T>[]) {
  const keys = sortKeys(order)
  return (a: T, b: T) => {
    for (const { field, isDescending } of keys) {
      const left = a[field as keyof T] ?? null
      const right = b[field as keyof T] ?? null
      if (left === right) continue
      if (left === null) return 1
      if (right === null) return -1
      return left < right === isDescending ? 1 : -1
    }
    return 0
  }
}
