/*
 * Turns the rows of a client list into client details, and notes an issue for what it can't use.
 * `readClientList` picks the mapped columns, then passes each filled cell to `readField`, which
 * has `valueIn` interpret the text and the client schema accept or refuse the result. A refused
 * cell costs only that field, but a row without a usable full name is dropped. The reading runs as
 * steps, so a long list can pause between rows.
 */
import { CLIENT_STATUSES, plainWords } from '@/data/import/headings'
import { isBirthDate, isEmailAddress } from '@/lib/client/profile'
import { isFilled } from '@/lib/import/cells'
import { splitLabelUnit } from '@/lib/import/dailyLogColumns'
import type { ImportSheetMapping } from '@/lib/import/jobs/records'
import { clientFields } from '../client/fields'
import { type DateOrder, readDay } from './analysis/dates'
import { columnAt, type SheetTable, textAt } from './analysis/tables'
import { heightInCentimetres } from './analysis/values'
import { isPersonName, writtenName } from './names'
import { mapInSteps, type Steps } from './steps'
import { saysNobody } from './titles'

/** What a list says of somebody, as the fields of a client. */
export interface ClientDetails {
  full_name: string
  email?: string
  phone?: string
  date_of_birth?: string
  [field: string]: string | number | undefined
}

/**
 * Each pattern must match the whole text, so "female" is not taken for "male". Single letters
 * count too: "w" is female, "h" is male, "d" and "x" are other.
 */
const GENDERS: [words: RegExp, gender: string][] = [
  [/^(f|female|woman|w|γυναίκα|γυναικα|θήλυ|θηλυ|γ|θ|mujer|femenino|frau|weiblich|femme|féminin)$/i, 'female'],
  [/^(other|d|diverse?|divers|non.?binary|nb|x|άλλο|otro|autre)$/i, 'other'],
  [/^(m|h|male|man|άνδρας|άντρας|ανδρας|αντρας|άρρεν|αρρεν|α|hombre|masculino|mann|männlich|homme|masculin)$/i, 'male'],
]

export const clientStatusIn = (text: string) => CLIENT_STATUSES.get(plainWords(text))

interface Issue {
  row: number
  column: string
  problem: string
}

/** The people of a list, with their places among its rows. */
export interface Listed {
  people: { details: ClientDetails; at: number }[]
  issues: Issue[]
  skipped: number
}

/** What can't be read, or what the client's own page would refuse, is left out: a list must not bring half a birthday. */
export function* readClientList(
  sheet: ImportSheetMapping,
  table: SheetTable,
  order: DateOrder,
  today: string,
): Steps<Listed> {
  // Only targets with the seven characters "client:" in front are read, so "client:height_cm"
  // gives the field `height_cm`. The unit comes from the heading.
  const columns = (sheet.columns ?? []).flatMap(({ column, header, target }) =>
    target?.startsWith('client:')
      ? [{ field: target.slice(7), at: columnAt(column), unit: splitLabelUnit(header ?? '').unit }]
      : [],
  )
  // Beside "H" for hombre the "M" is a mujer.
  const gender = columns.find(({ field }) => field === 'gender')?.at
  // A single "H" in the gender column settles it for every row of the table.
  const isSpanish = table.rows.some(({ cells }) => /^h$/i.test(textAt(cells, gender)))
  const issues: Issue[] = []
  const isBare = ({ cells }: SheetTable['rows'][number]) => cells.filter(isFilled).length === 1
  // A lone cell is suspicious only where fewer than half of the rows are bare. With 3 bare rows of
  // 10 it is (6 < 10); with 5 of 10 it isn't (10 < 10 fails), and the list may simply consist of
  // names.
  const hasDetails = table.rows.filter(isBare).length * 2 < table.rows.length
  const read = yield* mapInSteps(table.rows, (row): ClientDetails | null => {
    const { cells, number } = row
    // The text of a bare row's one filled cell, or empty where the row needs no such check.
    const alone = hasDetails && isBare(row) ? String(cells.find(isFilled)) : ''
    if (alone && !isPersonName(alone)) {
      issues.push({ row: number, column: 'full name', problem: `"${alone}" stands alone and may be a heading` })
      return null
    }
    const details: Partial<ClientDetails> = {}
    for (const { field, at, unit } of columns) {
      // "M" becomes "mujer" before the patterns see it, since they would otherwise read it as
      // male.
      const text = at === gender && isSpanish ? textAt(cells, at).replace(/^m$/i, 'mujer') : textAt(cells, at)
      // An empty cell is no issue; the field just stays unset.
      if (text === '') continue
      const value = readField(field, text, { unit, order, today })
      if (value !== null) details[field] = value
      else
        issues.push({ row: number, column: field.replaceAll('_', ' '), problem: `"${shortened(text)}" can't be read` })
    }
    // A name that was refused leaves two issues for its row: the unreadable text and the missing
    // name.
    if (details.full_name) return details as ClientDetails
    issues.push({ row: number, column: 'full name', problem: 'no name' })
    return null
  })
  // Rows without a person are still null here, so `at` is the index in `table.rows`. Filtering
  // them out earlier would shift it.
  const people = read.flatMap((details, at) => (details ? { details, at } : []))
  return { people, issues, skipped: table.rows.length - people.length }
}

const shortened = (text: string) => (text.length > 80 ? `${text.slice(0, 80)}…` : text)

interface Reading {
  unit?: string | null
  order: DateOrder
  today: string
}

/** A client's detail as a coach has written it; null when the client's own page would refuse it. */
export function readField(field: string, text: string, reading: Reading): string | number | null {
  const value = valueIn(field, text, reading)
  // A null from `valueIn` stays null whatever the schema says of it, so callers have one sign for
  // every refusal.
  const isTaken = clientFields.shape[field as keyof typeof clientFields.shape].safeParse(value).success
  return isTaken ? value : null
}

/** The first address of "Anna <anna@mail.example>; anna@work.example". */
export const addressIn = (text: string) =>
  text.includes('@') ? text.split(/[\s<>(),;|]+/).find(isEmailAddress) : undefined

/**
 * Fields without a rule of their own come back as written, and the schema check in `readField`
 * decides on them.
 */
function valueIn(field: string, text: string, { unit = null, order, today }: Reading): string | number | null {
  if (field === 'email') return addressIn(text)?.toLowerCase() ?? null
  if (field === 'gender') return GENDERS.find(([words]) => words.test(text))?.[1] ?? null
  if (field === 'status') return clientStatusIn(text) ?? null
  if (field === 'date_of_birth') {
    // Days start with the year, so comparing them as text puts them in order. One in the future is
    // moved back by 100 years once: 2090-04-13 becomes 1990-04-13.
    const day = readDay(text, order)
    // "13/4/90" is no day of 2090.
    const past = day && day > today ? `${Number(day.slice(0, 4)) - 100}${day.slice(4)}` : day
    return past && isBirthDate(past, today) ? past : null
  }
  // Spreadsheet programs shorten long numbers: "4,91512E+11" rings nobody, and neither does "n/a".
  if (field === 'phone' && (/\dE\+?\d/i.test(text) || !/\d/.test(text))) return null
  if (field === 'height_cm') return heightInCentimetres(text, unit)
  // A placeholder for nobody gives no name, which makes `readClientList` drop the row.
  if (field === 'full_name') return saysNobody(text) ? null : writtenName(text)
  return text
}
