import { median } from '@/lib/base/numbers'
import { type Cell, isFilled, leadingNumber, letterOf, nameOfFile } from '@/lib/import/cells'
import { withPeopleDown } from './analysis/across'
import type { DateOrder } from './analysis/dates'
import { columnsByRole, isMetricName, metricNamedIn } from './analysis/headings'
import { withQuestionsAcross } from './analysis/kinds'
import { asText, headingOf } from './analysis/layout'
import { namesOf, readTable, type SheetCells, type SheetTable, textAt } from './analysis/tables'
import { addressIn, readField } from './clientLists'
import { isCouple, isPersonName, isRelative, mayMean, wordsOf, writtenName } from './names'
import type { Mention } from './people'
import { clientsCalled, type Situation } from './situation'
import { nameInTitle, saysNobody, wholeNameIn } from './titles'

/* Whose the data of a sheet is: its rows name people or their addresses, or the sheet or the file is called after one. */

/** Foods and exercises have names too. */
const NAMES_ANYTHING = /^(?:names?|nome?|nombre|όνομα)?$/i

/** Enough to see whether a column names clients. */
const NAMES_LOOKED_AT = 50

/**
 * Where most columns of a table are called after clients, the others with values like theirs are people too, who go by
 * another name there: "Grzesiek" between "Anna" and "Bartek".
 */
function peopleAcross({ rows }: SheetCells, isClient: (text: string) => boolean): string[] {
  const { headers, below } = headingOf(rows) ?? { headers: [] as string[], below: 0 }
  const middleOf = (at: number) => median(rows.slice(below).flatMap((row) => leadingNumber(row[at]) ?? [])) ?? 0
  const [known, others] = [headers.filter(isClient), headers.filter((header) => !isClient(header))]
  const usual = median(known.map((header) => middleOf(headers.indexOf(header)))) ?? 0
  const people = others.filter((header) => {
    const isName = /^\p{Lu}[\p{L}.’' -]+$/u.test(header) && !saysNobody(header) && metricNamedIn(header) === null
    const middle = isName ? middleOf(headers.indexOf(header)) : 0
    return middle > usual / 2 && middle < usual * 2
  })
  return known.length > 1 && known.length > people.length ? people : []
}

/** The table of a sheet. In a diary of the client whom the coach has named, names of nobody say something else. */
export function tableOf(sheet: SheetCells, { job, names, isClient }: Situation): SheetTable | null {
  const others = peopleAcross(sheet, isClient)
  const turned = withPeopleDown(sheet, (text) => isClient(text) || others.includes(text))
  const read = readTable(turned)
  if (!read) return null
  const table = withQuestionsAcross(read, job.context.contains)
  const { headers, roles } = table
  if (turned.unnamed) {
    const titles = [sheet.title, sheet.part, sheet.name, nameOfFile(job.original_filename)]
    const value = titles.map((title) => metricNamedIn(title ?? '', isClient)).find((name) => name !== undefined)
    if (value) headers[headers.indexOf(turned.unnamed)] = value
  }
  roles.client ??= columnOfClients(table, isClient)
  const { client, date, email, phone, birth } = roles
  const { client_name } = job.context
  const isDiary = date !== undefined && (email ?? phone ?? birth) === undefined
  if (!client_name || client === undefined || !isDiary || !NAMES_ANYTHING.test(headers[client]!.trim())) return table
  const known = [wordsOf(client_name), ...names()]
  const written = [...new Set(namesOf(table))].slice(0, NAMES_LOOKED_AT).map(wordsOf)
  if (written.some((words) => known.some((own) => mayMean(words, own)))) return table
  // A block below "Target" stays nobody's.
  const planned = headers[client] ? [] : table.rows.filter(({ cells }) => cells[client] === 'n/a')
  return {
    ...table,
    rows: table.rows.filter((row) => !planned.includes(row)),
    roles: { ...roles, client: undefined, surname: undefined },
    namesNobody: letterOf(client),
    beside: [...table.beside, ...planned.map(({ cells }) => asText(cells.with(client, null)))],
  }
}

/** Who was there besides. */
const NAMES_OTHERS = /partner|buddy|coach|trainer|refer|contact|(?<!\p{L})(?:by|with|from)(?!\p{L})/iu

/** A new coach brings the clients and their boards in one file: the names of its lists count as those of clients. */
export function withListedNames(sheets: SheetCells[], situation: Situation): Situation {
  const lists = sheets.filter(({ rows }) => {
    const { client, date, email, phone, birth } = columnsByRole(headingOf(rows)?.headers ?? [])
    return client !== undefined && date === undefined && (email ?? phone ?? birth) !== undefined
  })
  if (lists.length === 0 || lists.length === sheets.length) return situation
  const names = lists.flatMap((sheet) => namesOf(readTable(sheet)!) ?? []).filter(Boolean)
  const called = clientsCalled(names.map((full_name) => ({ full_name })))
  return { ...situation, isClient: (text) => situation.isClient(text) || called(text).length > 0 }
}

/** A column of a diary that names clients says whose its rows are, whatever it is called. */
function columnOfClients({ headers, rows, roles }: SheetTable, isClient: (text: string) => boolean) {
  if (roles.date === undefined || roles.exercise !== undefined) return undefined
  const sample = rows.slice(0, NAMES_LOOKED_AT)
  const at = headers.findIndex((header, column) => {
    const texts = sample.map(({ cells }) => textAt(cells, column))
    const named = texts.filter((text) => text.length <= LONGEST_NAME && isClient(text))
    return named.length * 2 > sample.length && column !== roles.email && !NAMES_OTHERS.test(header)
  })
  return at < 0 ? undefined : at
}

/** Whom a sheet is about where its rows name nobody. `known` are the names of the practice and of the file's own lists. */
function subjectOf({ name, title: above = '' }: SheetCells, { job }: Situation, known: string[][]): Mention {
  const { client_name } = job.context
  const file = nameOfFile(job.original_filename)
  const ownNamesIn = (text: string) => known.filter((own) => mayMean(wordsOf(text), own))
  if (client_name) {
    // In the file of one client a sheet may be called after another one, or after somebody new.
    const title = name === file ? '' : nameInTitle(name)
    const isOther = ownNamesIn(title).length > 0 || (isPersonName(title) && !isMetricName(title))
    if (!isOther || mayMean(wordsOf(title), wordsOf(client_name))) return { name: client_name }
  }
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
  const isDoubtful =
    client_name !== '' ||
    !isPersonName(called) ||
    isOfOther ||
    ownNames.some((own) => own.length < wordsOf(called).length)
  return { name: title, place: 'titles', isDoubtful, isTopic: ofSheet === '' && title === name }
}

const COUNTS_ROWS = /^(?:no|nr|#)\.?$/i

/** By what number each row names its person. "ID" and "No." count where another table names people by it. */
export function numbersIn({ headers, rows, roles }: SheetTable, isUsed = false) {
  const at =
    roles.number ?? (isUsed ? (roles.id ?? headers.findIndex((header) => COUNTS_ROWS.test(header))) : undefined)
  return rows.map(({ cells }) => numberAt(cells, at))
}

/** Some programs drop the zeros of "007". */
const numberAt = (cells: Cell[], column: number | undefined) => textAt(cells, column).replace(/^0+(?=\d)/, '')

/** "ID" in a diary counts its rows, or it names people: then a list has them all, and they come back or share a day. */
export function withPeopleById(table: SheetTable, listed: ReadonlySet<string>): SheetTable {
  const { rows, roles } = table
  const ids = rows.map(({ cells }) => numberAt(cells, roles.id)).filter(Boolean)
  const days = new Set(rows.map(({ cells }) => textAt(cells, roles.date)))
  const isNamed = (roles.client ?? roles.email ?? roles.number) !== undefined
  if (isNamed || ids.length < 2 || !ids.every((id) => listed.has(id))) return table
  return new Set(ids).size < ids.length || days.size === 1 ? { ...table, roles: { ...roles, number: roles.id } } : table
}

/** A longer text names nobody. */
const LONGEST_NAME = 200

/**
 * Whom each row of a table names; null where it is nobody. Rows of one person share a mention. `listed` are the names in the
 * file's own client lists.
 */
export function mentionsIn(
  sheet: SheetCells,
  table: SheetTable,
  situation: Situation,
  order: DateOrder,
  listed: string[][] = [],
): (Mention | null)[] {
  const { client_name } = situation.job.context
  const { roles } = table
  const names = namesOf(table)
  const numbers = numbersIn(table)
  const read = (field: string, text: string) =>
    text && (readField(field, text, { order, today: situation.today }) as string | null)
  const contacts = table.rows.map(({ cells }, at) => ({
    email: read('email', textAt(cells, roles.email)) || '',
    phone: read('phone', textAt(cells, roles.phone)) || '',
    number: numbers[at]!,
  }))
  const tellingApart = contacts.map(({ email, phone, number }) => email || number || phone)
  const hasNobody = !names && (client_name ? new Set(tellingApart).size < 3 : !tellingApart.some(Boolean))
  const subject = client_name || hasNobody ? subjectOf(sheet, situation, [...situation.names(), ...listed]) : null
  const mentions = new Map<string, Mention>()
  const across = peopleAcross(sheet, situation.isClient)
  let above = subject
  return table.rows.map(({ cells }, at) => {
    // "Anna Berg" alone in a row, and below it her days.
    const [alone, ...more] = cells.filter(isFilled).map(String)
    if (hasNobody && more.length === 0 && alone?.includes(' ') && situation.isClient(alone)) above = { name: alone }
    if (hasNobody) return above
    const { email, phone, number } = contacts[at]!
    // An address in a row without a name is another person's than the name above it.
    const cell = email ? textAt(cells, roles.client) : (names?.[at] ?? '')
    // "Maria Lopez <maria@mail.example>"
    const address = addressIn(cell) ?? ''
    const written = address ? cell.replace(/(?<!\S)[^\s@]*@\S*/, '').trim() : cell
    const isName = written.length <= LONGEST_NAME && /\p{L}/u.test(written)
    const mention: Mention = {
      name: isName && !saysNobody(written) && !isRelative(written) ? writtenName(written) : '',
      email: email || address.toLowerCase(),
      phone,
      // Scales number their users.
      number: number || (!isName && /\d/.test(written) ? written : ''),
      born: read('date_of_birth', textAt(cells, roles.birth)),
      // Somebody else in the file of one client is no new client, and neither are two people.
      isDoubtful:
        across.includes(written) ||
        isCouple(written) ||
        (client_name !== '' && !mayMean(wordsOf(written), wordsOf(client_name))),
    }
    if (!mention.name && !mention.email && !mention.phone && !mention.number) return written ? null : subject
    const key = Object.values(mention).join('\n')
    mentions.set(key, mentions.get(key) ?? mention)
    return mentions.get(key)!
  })
}

/** As the values of one person are compared with each other. */
export const nameOrContact = (one: Mention | null) => one?.name || one?.email || one?.phone || one?.number || ''
