import { nameOfFile } from '@/lib/import/cells'
import type { ClientRow } from '../../accounts'
import { withPeopleDown } from './analysis/across'
import type { DateOrder } from './analysis/dates'
import { isMetricName, metricNamedIn } from './analysis/headings'
import { isFilled, letterOf } from './analysis/layout'
import { namesOf, readTable, type SheetCells, type SheetTable, textAt } from './analysis/tables'
import { addressIn, readField } from './clientLists'
import { isPersonName, isRelative, mayMean, plainName, wordsOf, writtenName } from './names'
import { type Mention, matchPeople, peopleIn } from './people'
import type { Situation } from './situation'
import { atOnce } from './steps'
import { nameInTitle, saysNobody, wholeNameIn } from './titles'

/* Whose the data of a sheet is: its rows name people or their addresses, or the sheet or the file is called after one. */

const SAYS_CLIENT = /client|customer|athlete|member|patient|user|profile|kunde|mitglied|soci|πελάτ|πελατ|αθλητ|μέλους/i

/** Enough to see whether a column names clients. */
const NAMES_LOOKED_AT = 50

/** The table of a sheet. In a diary of the client whom the coach has named, names of nobody say something else. */
export function tableOf(sheet: SheetCells, { job, clients, isClient }: Situation): SheetTable | null {
  const turned = withPeopleDown(sheet, isClient)
  const table = readTable(turned)
  if (table && turned.unnamed) {
    const titles = [sheet.title, sheet.part, sheet.name, nameOfFile(job.original_filename)]
    const value = titles.map((title) => metricNamedIn(title ?? '', isClient)).find((name) => name !== undefined)
    if (value) table.headers[table.headers.indexOf(turned.unnamed)] = value
  }
  const { client_name } = job.context
  if (table && table.roles.client === undefined) table.roles.client = columnOfClients(table, clients)
  const { client, date, email, phone, birth } = table?.roles ?? {}
  const isDiary = date !== undefined && (email ?? phone ?? birth) === undefined
  if (!table || !client_name || client === undefined || !isDiary || SAYS_CLIENT.test(table.headers[client]!))
    return table
  const names = [...new Set(namesOf(table))].filter(Boolean).slice(0, NAMES_LOOKED_AT)
  const subject = wordsOf(client_name)
  if (names.some((name) => mayMean(wordsOf(name), subject))) return table
  const mentions = names.map((name) => ({ name }))
  const { people } = atOnce(peopleIn(mentions, clients))
  if (atOnce(matchPeople(people, clients)).some(({ found }) => found.match_kind !== 'none')) return table
  return { ...table, roles: { ...table.roles, client: undefined, surname: undefined }, namesNobody: letterOf(client) }
}

/** Who was there besides. */
const NAMES_OTHERS = /partner|buddy|coach|trainer|refer|contact|(?<!\p{L})(?:by|with|from)(?!\p{L})/iu

/** A column of a diary that names clients says whose its rows are, whatever it is called. */
function columnOfClients({ headers, rows, roles }: SheetTable, clients: ClientRow[]): number | undefined {
  if (roles.date === undefined || roles.exercise !== undefined) return undefined
  const known = new Set(clients.map(({ full_name }) => plainName(full_name)))
  const sample = rows.slice(0, NAMES_LOOKED_AT)
  const at = headers.findIndex((header, column) => {
    const texts = sample.map(({ cells }) => textAt(cells, column)).filter((text) => /\p{L}/u.test(text))
    const named = texts.filter((text) => text.length <= LONGEST_NAME && known.has(plainName(text)))
    return named.length * 2 > sample.length && !NAMES_OTHERS.test(header)
  })
  return at < 0 ? undefined : at
}

/** Whom a sheet without names in its rows is about. `known` are the names of the practice and of the file's own lists. */
function titleOf({ name, title: above = '' }: SheetCells, { job }: Situation, known: string[][]): Mention {
  const file = nameOfFile(job.original_filename)
  const ownNamesIn = (text: string) => known.filter((own) => mayMean(wordsOf(text), own))
  // What stands above a table may be anything, unless it is a client.
  const isNamedAbove = ownNamesIn(nameInTitle(above)).length > 0
  const [ofSheet, ofFile] = [isNamedAbove ? above : name, file].map(nameInTitle) as [string, string]
  // "Wellbeing" in "Wellbeing Ines Duarte" is nobody.
  const isOfFile = ownNamesIn(ofSheet).length === 0 && wordsOf(ofSheet).every((word) => wordsOf(ofFile).includes(word))
  const written = isOfFile ? ofFile : ofSheet
  const called = wholeNameIn(written, known) ?? written
  const ownNames = ownNamesIn(called)
  const title = ownNames.length > 0 || isPersonName(called) ? called : name
  const isOfOther = ofSheet !== ofFile && ownNames.length === 0 && ownNamesIn(ofFile).length > 0
  // "Morning Readings" in the file of a client, and "Anna Berg Cole" beside Anna Berg, may be somebody or not.
  const isDoubtful = !isPersonName(called) || isOfOther || ownNames.some((own) => own.length < wordsOf(called).length)
  return { name: title, place: 'titles', isDoubtful, isTopic: ofSheet === '' && title === name }
}

const COUNTS_ROWS = /^(?:no|nr|#)\.?$/i

/** By what number each row names its person. "ID" and "No." count where another table names people by it. */
export function numbersIn({ headers, rows, roles }: SheetTable, isUsed = false) {
  const at =
    roles.number ?? (isUsed ? (roles.id ?? headers.findIndex((header) => COUNTS_ROWS.test(header))) : undefined)
  return rows.map(({ cells }) => textAt(cells, at))
}

/** "ID" in a diary counts its rows, or it names people: then a list has them all, and they come back or share a day. */
export function withPeopleById(table: SheetTable, listed: ReadonlySet<string>): SheetTable {
  const { rows, roles } = table
  const ids = rows.map(({ cells }) => textAt(cells, roles.id)).filter(Boolean)
  const days = new Set(rows.map(({ cells }) => textAt(cells, roles.date)))
  const isNamed = (roles.client ?? roles.email ?? roles.number) !== undefined
  if (isNamed || ids.length < 2 || !ids.every((id) => listed.has(id))) return table
  return new Set(ids).size < ids.length || days.size === 1 ? { ...table, roles: { ...roles, number: roles.id } } : table
}

/** In the file of one client a sheet may be called after another one, or after somebody new. */
function ofSomebodyElse(sheet: SheetCells, situation: Situation, known: () => string[][]): Mention | null {
  const title = nameInTitle(sheet.name)
  const words = wordsOf(title)
  const { client_name } = situation.job.context
  if (!title || sheet.name === nameOfFile(situation.job.original_filename) || mayMean(words, wordsOf(client_name)))
    return null
  const isKnown = known().some((own) => mayMean(words, own))
  const isNew = isPersonName(title) && !isMetricName(title)
  if (isKnown) return titleOf(sheet, situation, known())
  return isNew ? { name: title, place: 'titles', isDoubtful: true } : null
}

/** A longer text names nobody. */
const LONGEST_NAME = 200

/** Whom each row of a table names; null where it is nobody. Rows of one person share a mention. */
export function mentionsIn(
  sheet: SheetCells,
  table: SheetTable,
  situation: Situation,
  order: DateOrder,
  known: () => string[][],
): (Mention | null)[] {
  const { client_name } = situation.job.context
  const { roles } = table
  const names = namesOf(table)
  const emails = table.rows.map(({ cells }) => addressIn(textAt(cells, roles.email))?.toLowerCase() ?? '')
  const numbers = numbersIn(table)
  const tellingApart = emails.some(Boolean) ? emails : numbers
  const hasNobody = !names && (client_name ? new Set(tellingApart).size < 3 : !tellingApart.some(Boolean))
  const subject: Mention | null = client_name
    ? (ofSomebodyElse(sheet, situation, known) ?? { name: client_name })
    : hasNobody
      ? titleOf(sheet, situation, known())
      : null
  const mentions = new Map<string, Mention>()
  let above = subject
  return table.rows.map(({ cells }, at) => {
    // "Anna Berg" alone in a row, and below it her days.
    const [alone, ...more] = cells.filter(isFilled).map(String)
    if (hasNobody && more.length === 0 && alone?.includes(' ') && situation.isClient(alone)) above = { name: alone }
    // An address in a row without a name is another person's than the name above it.
    const cell = emails[at] ? textAt(cells, roles.client) : (names?.[at] ?? '')
    // "Maria Lopez <maria@mail.example>"
    const address = addressIn(cell)
    const written = address
      ? cell
          .replace(address, '')
          .replace(/[<>()]/g, '')
          .trim()
      : cell
    const isName = written.length <= LONGEST_NAME && /\p{L}/u.test(written)
    const name = isName && !saysNobody(written) && !isRelative(written) ? written : ''
    // Scales number their users.
    const [email, number] = [
      emails[at] || (address?.toLowerCase() ?? ''),
      numbers[at] || (!isName && /\d/.test(written) ? written : ''),
    ]
    if (hasNobody) return above
    if (!name && !email && !number) return written ? null : subject
    const [phone, born] = [textAt(cells, roles.phone), textAt(cells, roles.birth)]
    const text = [name, email, number, phone, born].join('\n')
    const read = (field: string, text: string) =>
      text && (readField(field, text, { order, today: situation.today }) as string | null)
    const mention = mentions.get(text) ?? {
      name: writtenName(name),
      // Somebody else in the file of one client is no new client.
      isDoubtful: client_name !== '' && !mayMean(wordsOf(name), wordsOf(client_name)),
      ...{ email, number, phone: read('phone', phone), born: read('date_of_birth', born) },
    }
    mentions.set(text, mention)
    return mention
  })
}
