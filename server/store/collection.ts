export interface Row {
  id: string
  created_at?: string
  updated_at?: string
}

/** A record of the application as it is stored: the store itself dates it. */
export type Stored<T extends { id: string }> = Omit<T, keyof Row> & Row

export type Field<T> = Extract<keyof T, string>

/**
 * A kind of record and the text fields it is found by, which get indexed columns beside the JSON. Every other field can
 * be asked for too, but is read from the JSON. The declaration may change: the columns are refilled at the next start. Its name
 * may not, or its records are found no more: that takes a migration which moves them.
 */
export interface Collection<T extends Row> {
  name: string
  label: string
  org?: Field<T>
  client?: Field<T>
  /** The id of the record this one belongs to, and is removed with. Never a fixed word: that goes into `key`. */
  parent?: Field<T>
  /** A calendar day or moment that ranges are asked for. */
  day?: Field<T>
  /** One more field to look records up by, such as an e-mail address or a token. */
  key?: Field<T>
  /** Its records only tell of others: a file that nothing else names is unused. */
  isLog?: boolean
  /** The server makes its records for every client: one who has nothing else is as new. */
  comesByItself?: boolean
  /** What a coach is told who tries to change one of the platform's own. */
  platformOwned?: string
  /** Where access is decided when the record itself names neither a client nor an organisation. */
  parentOf?: () => AnyCollection
}

// biome-ignore lint/suspicious/noExplicitAny: kinds with different fields have no other type in common
type AnyCollection = Collection<any>

export const COLUMNS = ['org', 'client', 'parent', 'day', 'key'] as const
export type Column = (typeof COLUMNS)[number]
export type Columns = Record<Column, string | null>

const declared = new Map<string, AnyCollection>()

/** Every declared kind, by name. */
export const collections: ReadonlyMap<string, AnyCollection> = declared

export function collection<T extends Row>(
  name: string,
  found: Omit<Collection<T>, 'name' | 'label'> & { label?: string },
): Collection<T> {
  // Each would list the other's records, and delete them.
  if (declared.has(name)) throw new Error(`Another kind of record is called ${name} already`)
  const made = { name, label: 'Record', ...found }
  declared.set(name, made)
  return made
}

/** What goes into the indexed columns of a record. */
export function columnsOf<T extends Row>(of: Collection<T>, row: T): Columns {
  const text = (field: Field<T> | undefined) => {
    const value = field && row[field]
    return value === undefined || typeof value === 'object' ? null : String(value)
  }
  return { org: text(of.org), client: text(of.client), parent: text(of.parent), day: text(of.day), key: text(of.key) }
}
