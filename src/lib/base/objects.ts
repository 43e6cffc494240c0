import { isSameValue } from './sameValue'

/** The fields of `after` that differ from `before`. An update with only these leaves what others changed alone. */
export function changedFields<T extends object>(before: T, after: T): Partial<T> {
  const changed = Object.entries(after).filter(([key, value]) => !isSameValue(before[key as keyof T], value))
  return Object.fromEntries(changed) as Partial<T>
}

/** Fields with words that several people may write. Where one is missing, `overwriting.test.ts` names it. */
export const WORDS = [
  ['name', 'full_name', 'title', 'custom_label', 'template_name', 'brand_name', 'base_food_name', 'metric_name'],
  ['legal_name', 'dba_name', 'address_line1', 'address_line2', 'city', 'description', 'template_description'],
  ['notes', 'default_notes', 'default_dosage', 'instructions', 'instructions_text', 'content', 'body', 'attachments'],
  ['layout', 'layout_json', 'settings_json', 'content_json', 'fields_json', 'sections_json', 'questions_json'],
  ['groups_json', 'schedule_json', 'supplements_json', 'ingredients_json', 'meals_json', 'habits_json'],
  [
    'aliases_json',
    'challenge_rules_json',
    'config_json',
    'metadata_json',
    'setup_json',
    'goal',
    'value',
    'default_link',
  ],
] as const
type Words = (typeof WORDS)[number][number]

/**
 * How a change says whose words it replaces: `was` holds what its editor saw in the same fields, a whole document names
 * its version. A change that says neither may hold no words.
 */
export type Seen =
  { was: object | null } | { revision: string } | { follows: (string | null)[] } | { [Key in Words]?: undefined }

/**
 * For `was`, where the last change may hold: what can stand there is the same person's own, such as what an earlier try
 * has stored, or it is worked out anew, or only chosen.
 */
export const LAST_WINS = null

/** A change of a record that replaces nobody's words unseen. */
export type ChangeSince<T> = Partial<T> & { was?: Partial<T> | null } & Seen

/**
 * `changedFields` for a request: the server refuses it when somebody else has changed one of them since. Add fields to it
 * as you like, as long as `was` stays.
 */
export function changesSince<T extends object>(before: Partial<T> | null | undefined, after: T) {
  const changes = changedFields(before ?? {}, after) as Partial<T>
  // Of a whole record also the moment: while that is the same, nobody has changed anything.
  const keys = [...Object.keys(changes), ...(before && 'updated_at' in before ? ['updated_at'] : [])]
  const seen = keys.map((key) => [key, before?.[key as keyof T] ?? null])
  return { ...changes, was: Object.fromEntries(seen) as Partial<T> }
}

/** `changesSince` for an editor that also makes its record: without `before`, an earlier try of its own has made it. */
export const changesOfOwn = <T extends object>(before: T | undefined, after: T) =>
  before ? changesSince<Partial<T>>(before, after) : { ...after, was: LAST_WINS }

/** The entries that hold something: absent, null and empty text are left out. For optional filters of a request. */
export function withoutEmpty<T extends object>(record: T): Partial<T> {
  const filled = Object.entries(record).filter(([, value]) => value !== undefined && value !== null && value !== '')
  return Object.fromEntries(filled) as Partial<T>
}

/** Any object but a list: for stored values of unknown shape. */
export const isRecord = (value: unknown): value is Record<string, unknown> =>
  typeof value === 'object' && value !== null && !Array.isArray(value)

/** A table's entry for a key that comes from outside: "constructor" or "toString" finds nothing. */
export const lookUp = <Value>(table: Record<string, Value>, key: string): Value | undefined =>
  Object.hasOwn(table, key) ? table[key] : undefined

/** The items by what they have in common, each group in their order. */
export function groupBy<T, Key>(items: Iterable<T>, keyOf: (item: T) => Key): Map<Key, T[]> {
  const groups = new Map<Key, T[]>()
  for (const item of items) {
    const key = keyOf(item)
    const group = groups.get(key)
    if (group) group.push(item)
    else groups.set(key, [item])
  }
  return groups
}
