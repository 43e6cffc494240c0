/*
 * Decides for each column of a table of measurements whether it fills a known metric, becomes a
 * new one, or stays out, mostly with a note that says why. Columns whose header is exactly a
 * metric's name go first, so they claim their metric before looser matches do. Each column passes
 * a row of early exits, then a search by name, then checks of its measure, its meal and its unit.
 * All columns share one set of taken places, so the order of handling decides who wins, and the
 * result is sorted back into sheet order at the end.
 */
import { METRIC_HEADER_ALIASES } from '@/data/import/headerWords'
import { normalizeSearchText } from '@/lib/base/search'
import type { UnitSystem } from '@/lib/base/units'
import { isSameMeasure } from '@/lib/daily-data/units'
import { type Cell, leadingNumber } from '@/lib/import/cells'
import { splitLabelUnit } from '@/lib/import/dailyLogColumns'
import { metricKeyFromHeader } from '@/lib/import/jobs/metricKey'
import type { ImportColumnMapping } from '@/lib/import/jobs/records'
import { letterOf } from './layout'
import { columnAt, columnType, daysIn, mealColumn, type SheetTable } from './tables'
import { guessUnit, unitInCell, unitToken } from './values'

export interface KnownMetric {
  key: string
  name: string
  category: string
  unit: string | null
  input_type: string
  is_bilateral: boolean
  min_value: number | null
  max_value: number | null
}

/**
 * A side word needs a non-letter or the end of the text around it, so the "l" in "Calories" is no
 * side. The character before it is part of the match, which is why removing a side puts a space in
 * its place.
 */
const SIDES: [side: 'left' | 'right', words: RegExp][] = [
  ['left', /(^|[^\p{L}])(left|l|αριστερ\p{L}*|α|izquierd\p{L}*)(?=$|[^\p{L}])/iu],
  ['right', /(^|[^\p{L}])(right|r|δεξ\p{L}*|δ|derech\p{L}*)(?=$|[^\p{L}])/iu],
]

/** What coaches also call them in their own sheets. */
const MORE_NAMES: Record<string, string[]> = {
  'sys-weight': ['bodyweight', 'weigh in', 'gewicht', 'körpergewicht', 'poids'],
  'sys-calories': ['kcal', 'cals'],
  'sys-waist': ['μέση', 'μέσης', 'cintura'],
  'sys-hips': ['ισχία', 'ισχίων', 'γοφοί', 'γοφών', 'cadera', 'caderas'],
  'sys-chest': ['στήθος', 'στήθους', 'θώρακας', 'pecho'],
  'sys-shoulders': ['ώμοι', 'ώμων', 'hombros'],
  'sys-arms': ['μπράτσο', 'μπράτσα', 'μπράτσου', 'βραχίονας', 'βραχίονα', 'brazo', 'brazos'],
  'sys-thighs': ['μηρός', 'μηροί', 'μηρού', 'μηρών', 'μπούτι', 'muslo', 'muslos'],
  'sys-calves': ['calfs', 'γάμπα', 'γάμπες', 'γάμπας', 'pantorrilla', 'pantorrillas'],
  'sys-neck': ['λαιμός', 'λαιμού', 'cuello'],
  'sys-rhr': ['resting hr', 'hr', 'παλμοί', 'σφυγμοί', 'pulso'],
  'sys-bodyfat': ['fat %', '% fat', 'λίπος', 'ποσοστό λίπους', 'grasa %', '% grasa'],
}

/** Numbers that count the rows, or say when it was, measure nobody. */
const COUNTS = /^(#|no\.?|nr\.?|id|week|wk|day|hour|time|ώρα|ωρα|hora|α\/α|εβδομάδα|εβδομαδα|semana)$/i

/** "Check-in #" */
const NUMBERING = /(^|\s)(#|no\.?|nr\.?|number|id)$/i

/** "Calories target", "Goal weight" and "Weight change" say something about a metric, and nobody measured that. */
const NOT_MEASURED =
  /(^|[^\p{L}])(targets?|goals?|planned|ideal|start|starting|initial|change|difference|diff|loss|lost|remaining|στόχος|στοχος|στόχοι|διαφορά|διαφορα|μεταβολή|objetivo|meta|diferencia|cambio)(?=$|[^\p{L}])/iu

/** "Energy" is how somebody feels, "Energy (kcal)" what they ate. */
const ENERGY_EATEN =
  /^(?:dietary |total )?(?:energy|ενέργεια|ενεργεια|energ[ií]a)(?: intake| consumed)?(?=[\s([,]+(?:kcal|kj)[\s)\]]*$)/i

/**
 * It needs a space before the word, so a header that is just "Circumference" keeps its name.
 */
const GIRTH = /\s(circumference|girth|measurement)\s*$/i

/** Lunch is a part of the day's food. */
const ONE_MEAL =
  /(^|[^\p{L}])(breakfast|brunch|lunch|dinner|supper|snacks?|meal \d|πρωινό|πρωινο|δεκατιανό|μεσημεριανό|μεσημεριανο|απογευματινό|βραδινό|βραδινο|σνακ|γεύμα \d|desayuno|almuerzo|merienda|cena)(?=$|[^\p{L}])/iu

/**
 * Grams and kilograms share a measure, as do cm and inches, because only the kind of quantity is
 * compared here and never the size of the unit.
 */
const MEASURES: [measure: string, units: RegExp][] = [
  ['weight', /^(kgs?|lbs?|g|gr|κιλά|κιλα|γρ)\.?$/i],
  ['girth', /^(cm|inch|inches)$/i],
  ['skinfold', /^mm$/i],
  ['energy', /^(kcal|kj)$/i],
  ['share', /^%$/],
]
const measureOf = (unit: string) => MEASURES.find(([, units]) => units.test(unit))?.[0]

/** Fat in kilograms is no percentage, a chest press in kilograms no girth, and burned energy in kcal no rating. */
function isOtherMeasure(header: string, unit: string | null, metric: KnownMetric): boolean {
  // Without a unit in brackets the last word is tried: "Fat kg" gives "kg" and so a weight, which
  // does not fit a metric in "%".
  const said = measureOf(unit ?? header.split(/\s+/).at(-1)!)
  // A header with no unit from the list rejects nothing, and neither does a metric without a unit.
  // A metric whose own unit is not in the list is rejected as soon as the header names a listed
  // one.
  return said !== undefined && Boolean(metric.unit) && said !== measureOf(metric.unit!)
}

/**
 * The space at both ends makes a search for part of a text match whole words only: " fat " is not
 * in " fats ". The "%" survives because some aliases need it.
 */
const plain = (text: string) =>
  ` ${normalizeSearchText(text)
    .replace(/[^\p{L}\p{N}%]+/gu, ' ')
    .trim()} `

/** The metric with the longest name or alias that a header holds: "Body fat %" is body fat, not fat. */
function metricFinder(metrics: KnownMetric[]) {
  const names = metrics.flatMap((metric) => {
    const aliases = METRIC_HEADER_ALIASES.find(({ key }) => key === metric.key)?.aliases ?? []
    return [metric.name, ...aliases, ...(MORE_NAMES[metric.key] ?? [])].map((name) => ({ metric, words: plain(name) }))
  })
  // The search takes the first hit, so this order is what makes the longest name win. Names of
  // equal length keep the order of the metrics.
  names.sort((a, b) => b.words.length - a.words.length)
  return {
    find: (header: string): KnownMetric | undefined => {
      const words = plain(header)
      return words.trim() === '' ? undefined : names.find((name) => words.includes(name.words))?.metric
    },
    // Stricter than finding: the whole label without its unit must be a name. "Weight PM" holds a
    // name but is none.
    isName: (header: string) => names.some(({ words }) => words === plain(splitLabelUnit(header).label)),
  }
}

/** "120/80" is two values in one cell. */
function isPressure(cell: Cell | undefined): boolean {
  // Without a match both parts are undefined, become NaN, and fail each comparison below.
  const [, upper, lower] = /^(\d{2,3})\s*\/\s*(\d{2,3})$/.exec(String(cell ?? '').trim()) ?? []
  // The limits keep other pairs out: "31/32" fails because 31 is below 80.
  return Number(upper) >= 80 && Number(lower) >= 40 && Number(upper) > Number(lower)
}

/** "Weight (kg)" and "Weight lbs" say it. "Weight (morning)" says none. */
function unitInHeader(header: string, bracketed: string | null, metric: KnownMetric): string | null {
  const isMeasured = isSameMeasure(metric.unit, 'kg') || isSameMeasure(metric.unit, 'cm')
  // For other metrics a bracketed unit is taken as it stands. Without brackets only a closing "kJ"
  // counts, as in "Energy kJ".
  if (!isMeasured) return bracketed ?? /(?<=\s)kj$/i.exec(header)?.[0] ?? null
  // The last run of letters or inch marks is only a candidate. For a bare "Weight" it is the name
  // itself, which the next line has to turn down.
  const said = bracketed ?? header.split(/[^\p{L}"″]+/u).findLast(Boolean)
  return said && isSameMeasure(unitToken(said), metric.unit) ? said : null
}

/** The unit that the file itself names for a column, in its header or behind a value. */
export const unitWritten = (header: string, cells: (Cell | undefined)[], metric: KnownMetric): string | null =>
  unitInHeader(header, splitLabelUnit(header).unit, metric) ??
  cells.map(unitInCell).find((said) => isSameMeasure(said, metric.unit)) ??
  null

/** Where each column of a table of measurements goes. */
export function mapMetricColumns(
  table: SheetTable,
  metrics: KnownMetric[],
  system: UnitSystem,
  namesClient: (header: string) => boolean,
): ImportColumnMapping[] {
  const { find, isName } = metricFinder(metrics)
  // Holds the key, a space and the side, or nothing after the space where no side applies. New
  // metrics use the same form, so they can't take the key of a known one.
  const taken = new Set<string>()
  const { email, phone, birth, gender, notes, quantity } = table.roles
  const aboutPerson = [email, phone, birth, gender]
  const isDiaryOfFood = mealColumn(table) !== undefined
  // Beside "Protein %" the "Fat %" is that of the food.
  const hasFoodShares = table.headers.some((header) => header.includes('%') && find(header)?.category === 'nutrition')
  // Of "Weight PM" and "Weight" the second is the weight.
  const columns = [...table.headers.keys()].toSorted(
    (a, b) => Number(isName(table.headers[b]!)) - Number(isName(table.headers[a]!)),
  )
  const mapped = columns.flatMap((column): ImportColumnMapping[] => {
    const header = table.headers[column]!
    const letter = letterOf(column)
    const cells = table.rows.map(({ cells }) => cells[column])
    // A column with neither header nor values is dropped from the result, while other skipped
    // columns stay in it without a target.
    if (!header && cells.every((cell) => cell === null || cell === undefined)) return []
    const base: ImportColumnMapping = { column: letter, header: header || null, target: null, new_metric: null }
    if (column === table.roles.date) return [{ ...base, note: 'The day of each row.' }]
    if (column === table.roles.client || column === table.roles.surname)
      return [{ ...base, note: 'Whose data each row holds.' }]

    // A role that the table lacks is undefined here and equals no column number.
    if (aboutPerson.includes(column)) return [{ ...base, note: 'Says who it is, and is no measurement.' }]
    if (column === notes || (column === quantity && isDiaryOfFood)) return [base]
    // One date is enough to rule the column out, as is one pair of values below.
    if (daysIn(table.rows, column).length > 0) return [{ ...base, note: 'Dates are no measurements.' }]
    if (cells.some(isPressure)) {
      return [{ ...base, note: 'Two values in one cell. Give each a column of its own to import them.' }]
    }
    if (namesClient(header)) {
      return [{ ...base, note: 'Named after a client. Put the names into a column "Name", with a row for each value.' }]
    }
    // A metric whose own name holds such a word still passes, because its header is exactly a
    // name.
    if (find(header) && !isName(header) && NOT_MEASURED.test(header))
      return [{ ...base, note: 'A goal or a change, and no measurement.' }]
    // "L" below "Arm" is the left arm.
    const title = find(header)
      ? header.replace(ENERGY_EATEN, 'Calories')
      : [table.groups[column], header].filter(Boolean).join(' ')
    const { label, unit } = splitLabelUnit(title)
    const side = SIDES.find(([, words]) => words.test(label))?.[0]
    const withoutSide = side ? label.replace(SIDES.find(([name]) => name === side)![1], ' ') : label
    // Splitting the label took the "%" away, but aliases such as "fat %" need it to be found.
    const withShare = unit === '%' ? `${withoutSide} %` : withoutSide
    // "Left arm" and "Arm circumference" are those of the "Arms".
    const found =
      find(hasFoodShares ? withShare.replace('%', ' ') : withShare) ??
      find(`${withoutSide.replace(GIRTH, '').trim()}s`) ??
      find(label)
    // "found" is kept beside "metric", since a rejected match still matters for the name of a new
    // metric further down.
    const metric = found && isOtherMeasure(title, unit, found) ? undefined : found
    const type = columnType(table, column)
    const besideMeal = label.replace(ONE_MEAL, ' ')
    // Without a metric, only a column of numbers named after nothing but the meal counts as food:
    // "Lunch" is left out here, "Lunch mood" goes on.
    const isOfMeal = metric ? metric.category === 'nutrition' : type === 'number' && !/\p{L}/u.test(besideMeal)
    if (besideMeal !== label && isOfMeal)
      return [{ ...base, note: 'One meal, and not the whole day. Add a column with the sum of each day to import it.' }]
    const values = cells.flatMap((cell) => leadingNumber(cell) ?? [])
    const isWritten = cells.some((cell) => cell !== null && cell !== undefined && cell !== '')
    // A column without values must not claim a metric, or a filled column after it would be turned
    // away.
    if (metric && isWritten) {
      // "Left arm" and "Right arm" have a place each if the metric is bilateral. Otherwise the
      // side is ignored and the second column is refused.
      const place = `${metric.key} ${metric.is_bilateral ? (side ?? '') : ''}`
      if (taken.has(place)) return [{ ...base, note: `Another column already holds ${metric.name}.` }]
      taken.add(place)
      const written = unitWritten(header, cells, metric)
      // Values are used for a guess only when neither the header nor a cell names a unit. Only a
      // guess is marked "inferred"; falling back on the metric's own unit counts as "stated".
      const guessed = written ? null : guessUnit(metric.key, metric.unit, values, system)
      return [
        {
          ...base,
          target: metric.key,
          unit: written ?? guessed ?? metric.unit ?? null,
          unit_source: guessed ? 'inferred' : 'stated',
          ...(metric.is_bilateral && side && { side }),
        },
      ]
    }
    if (!header || COUNTS.test(label) || NUMBERING.test(label) || (type !== 'number' && type !== 'scale')) return [base]
    // After a rejected match the full title is used, so "Fat (kg)" keeps its unit in the name and
    // stays apart from the metric it resembled.
    const name = found ? title : label
    const key = metricKeyFromHeader(name, letter)
    if (taken.has(`${key} `)) return [base]
    taken.add(`${key} `)
    const new_metric = { key, name, input_type: type === 'scale' ? 'scale' : 'number', unit: unit ?? '' }
    return [
      { ...base, target: key, new_metric, unit, unit_source: 'stated', note: 'No metric of yours has this name.' },
    ]
  })
  // Undoes the order in which exact names came first.
  return mapped.toSorted((a, b) => columnAt(a.column) - columnAt(b.column))
}
