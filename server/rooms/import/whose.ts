import { isEmailAddress } from '@/lib/client/profile'
import type { DateOrder } from './analysis/dates'
import { letterOf } from './analysis/layout'
import { namesOf, readTable, type SheetCells, type SheetTable, textAt } from './analysis/tables'
import { readField } from './clientLists'
import { isPersonName, type Mention, matchPeople, mayMean, peopleIn, plainName, wordsOf, writtenName } from './people'
import type { Situation } from './situation'
import { atOnce } from './steps'

/* Whose the data of a sheet is: its rows name people or their addresses, or the sheet or the file is called after one. */

const SAYS_CLIENT = /client|customer|athlete|member|patient|user|profile|kunde|mitglied|soci|πελάτ|πελατ|αθλητ|μέλους/i

/** Enough to see whether a column names clients. */
const NAMES_LOOKED_AT = 50

/** The table of a sheet. In a diary of the client whom the coach has named, names of nobody say something else. */
export function tableOf(sheet: SheetCells, { job, clients }: Situation): SheetTable | null {
  const table = readTable(sheet)
  const { client_name } = job.context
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

/** What sheets and files are called after beside people, in English, Greek, Spanish and German. */
const DESCRIBES = new Set(
  `a all and answers api archive average backup bilanz bodies body bodyweight calorie calories chart charts check checkin
  checkins client clients coach coaching copy cut bulk daily dashboard data date day days de der des diary die diet doc
  draft entries entry example export exported fat file final fitness food foods for form google graph gym habits health
  history home im import in index info ins intake kg lb lbs list log logs macro macros main master measurement
  measurements meals measures metric metrics month monthly month months my new notes nutrition of old online overview
  page phase plan plans profile program programs progress questionnaire report reports response responses results review
  routine s sample scale session sessions settings sheet sheets sleep start stats statistics steps summary supplements
  table tab team template templates test the total totals tracker tracking training update updated v version water week
  weekly weeks weigh weighin weighins weight weights with workout workouts year yearly xlsx csv
  january february march july september october november december jan feb mar apr jun jul aug sep sept oct nov dec
  tabelle blatt gewicht gewichte messungen masse ubersicht ernahrung wochen woche monat tag fortschritt kunden
  hoja hojas peso pesos medidas resumen datos cliente clientes semana mes progreso dieta del el la los las mi
  φυλλο βαρη βαροσ μετρησεισ συνολο συνοψη δεδομενα πελατησ πελατεσ εβδομαδα μηνασ προοδοσ διατροφη προπονηση ζυγισμα
  ζυγισεισ ημερολογιο αρχειο του τησ feuil feuille poids`.split(/\s+/),
)

/** People are called so as well, but hardly ever a sheet after them alone. */
const MONTHS = new Set(['april', 'may', 'june', 'august'])

/** What remains of a title without the words that say what it holds: "Weights_Anna Berg (2)" is called after Anna Berg. */
const nameInTitle = (title: string) =>
  title
    .split(/(?<!\p{L})(?:[Aa]nd|und|et|και)(?!\p{L})|[&+]/u)
    .map(nameInPart)
    .filter(Boolean)
    .join(' & ')

function nameInPart(title: string): string {
  const words = title
    .split(/[\s_.,;()[\]]+/)
    .map((word) => word.replace(/['’]s?$/, ''))
    .filter(Boolean)
  const describes = (word: string) =>
    /^[\d\W]*$/u.test(word.replace(/\p{L}/gu, 'x')) || DESCRIBES.has(plainName(word.replace(/(?<!\d)\d+$/, '')))
  const parts = words.flatMap((word) =>
    word.split('-').some(describes) || words.length === 1 ? word.split('-') : word,
  )
  const name = parts.filter((word) => word && !describes(word)).join(' ')
  return MONTHS.has(plainName(name)) ? '' : name
}

/** Whom a sheet without names in its rows is about. `known` are the names of the practice and of the file's own lists. */
function titleOf({ name, title: above = '' }: SheetCells, { job }: Situation, known: string[][]): Mention {
  const file = job.original_filename.replace(/\.[^.]*$/, '')
  const ownNamesIn = (text: string) => known.filter((own) => mayMean(wordsOf(text), own))
  // What stands above a table may be anything, unless it is a client.
  const isNamedAbove = ownNamesIn(nameInTitle(above)).length > 0
  const [ofSheet, ofFile] = [isNamedAbove ? above : name, file].map(nameInTitle) as [string, string]
  const called = ofSheet || ofFile
  const ownNames = ownNamesIn(called)
  const title = ownNames.length > 0 || isPersonName(called) ? called : name
  const isOfOther = ofSheet !== ofFile && ownNames.length === 0 && ownNamesIn(ofFile).length > 0
  // "Morning Readings" in the file of a client, and "Anna Berg Cole" beside Anna Berg, may be somebody or not.
  const isDoubtful = !isPersonName(called) || isOfOther || ownNames.some((own) => own.length < wordsOf(called).length)
  return { name: title, place: 'titles', isDoubtful, isTopic: ofSheet === '' && title === name }
}

/** By what number each row names its person. "ID" alone may count the rows, unless another table uses it. */
export const numbersIn = ({ headers, rows, roles }: SheetTable, isUsed = false) =>
  rows.map(({ cells }) =>
    isUsed || SAYS_CLIENT.test(headers[roles.number ?? -1] ?? '') ? textAt(cells, roles.number) : '',
  )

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
  const emails = table.rows.map(({ cells }) => {
    const text = textAt(cells, roles.email)
    return isEmailAddress(text) ? text.toLowerCase() : ''
  })
  const numbers = numbersIn(table)
  const tellingApart = emails.some(Boolean) ? emails : numbers
  const hasNobody = !names && (client_name ? new Set(tellingApart).size < 3 : !tellingApart.some(Boolean))
  const subject: Mention | null = client_name
    ? { name: client_name }
    : hasNobody
      ? titleOf(sheet, situation, known())
      : null
  const mentions = new Map<string, Mention>()
  return table.rows.map(({ cells }, at) => {
    // An address in a row without a name is another person's than the name above it.
    const written = emails[at] ? textAt(cells, roles.client) : (names?.[at] ?? '')
    const isName = written.length <= LONGEST_NAME && /\p{L}/u.test(written)
    // Scales number their users.
    const [name, email, number] = [isName ? written : '', emails[at]!, numbers[at] || (isName ? '' : written)]
    if (hasNobody || (!name && !email && !number)) return subject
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
