import { groupBy } from '@/lib/base/objects'
import { pluralize } from '@/lib/base/text'
import { readAnswer } from '@/lib/import/jobs/answers'
import type {
  ImportAnswers,
  ImportColumnMapping,
  ImportMapping,
  ImportQuestion,
  ImportSheetMapping,
} from '@/lib/import/jobs/records'
import { amountOfFoods, type FoodAmount } from './analysis/foods'
import type { KnownMetric } from './analysis/headings'
import type { SheetTable } from './analysis/tables'
import { isRated, ownUnit, unitToken } from './analysis/units'

const NONE = 'none'

/** Everything that is kept in one unit is asked about once: all weights, all ratings. */
const unitKey = (metric: KnownMetric) => `units.${unitToken(ownUnit(metric)).replace('/', 'of')}`

const isAsked = ({ target, unit_source, unit_options }: ImportColumnMapping) =>
  Boolean(target) && unit_source === 'inferred' && (unit_options?.length ?? 0) > 0

/** The unit of a column, as the coach has answered; null while nobody has said it. */
export function unitAsked(column: ImportColumnMapping, metric: KnownMetric, answers: ImportAnswers): string | null {
  const answer = isAsked(column) ? readAnswer(answers, unitKey(metric)) : undefined
  if (answer === NONE) return null
  return typeof answer === 'string' && column.unit_options!.includes(answer) ? answer : (column.unit ?? null)
}

/** Whether a column's unit is a guess that nobody has confirmed. */
export const isGuessed = (column: ImportColumnMapping, metric: KnownMetric, answers: ImportAnswers) =>
  column.unit_source === 'inferred' && readAnswer(answers, unitKey(metric)) === undefined

/** The columns whose unit is asked for, by the question. */
function askedTogether(sheets: ImportSheetMapping[], metricByKey: Map<string, KnownMetric>) {
  const asked = sheets
    .filter(({ action, target }) => action === 'import' && target !== 'clients')
    .flatMap(({ columns = [] }) => columns.filter(isAsked))
    .flatMap((column) => {
      const metric = metricByKey.get(column.target!)
      return metric ? { column, metric } : []
    })
  return groupBy(asked, ({ metric }) => unitKey(metric))
}

/** What a question shows as chosen holds for all of its columns. */
export function settleQuestions(sheets: ImportSheetMapping[], metricByKey: Map<string, KnownMetric>) {
  for (const columns of askedTogether(sheets, metricByKey).values()) {
    const [unit = null, ...others] = new Set(columns.flatMap(({ column }) => column.unit ?? []))
    const isCommon = others.length === 0 && columns.every(({ column }) => column.unit_options!.includes(unit!))
    for (const { column } of columns) column.unit = isCommon ? unit : null
  }
}

/** Which units the values of a file are in, where several fit. */
export function unitQuestions({ sheets }: ImportMapping, metricByKey: Map<string, KnownMetric>): ImportQuestion[] {
  return [...askedTogether(sheets, metricByKey)].map(([key, columns]) => {
    const names = [...new Set(columns.map(({ column }) => `"${column.header || `Column ${column.column}`}"`))]
    const isRating = isRated(columns[0]!.metric.input_type)
    const units = [...new Set(columns.flatMap(({ column }) => column.unit_options!))]
    return {
      id: key,
      title: isRating
        ? `What is the highest rating in ${names.join(', ')}?`
        : `Which unit ${names.length > 1 ? 'are' : 'is'} ${names.join(', ')} in?`,
      detail: 'The file doesn’t say, and its values can be read in several ways.',
      kind: 'choice',
      options: [
        ...units.map((value) => ({ value, label: isRating ? value.replace('/', '') : value })),
        { value: NONE, label: 'Leave them out' },
      ],
      answer_key: key,
      default: columns[0]!.column.unit ?? NONE,
      visible: true,
    }
  })
}

const AMOUNT_KEY = 'food_amount'

/** What the values of a table of foods are for, as the coach has answered; null while nobody has said it. */
export function amountAsked(table: SheetTable, answers: ImportAnswers): FoodAmount | null {
  const { amount, isSettled } = amountOfFoods(table)
  const answer = isSettled ? undefined : answers[AMOUNT_KEY]
  return answer === undefined ? amount : answer === 'hundred' || answer === 'serving' ? answer : null
}

export function amountQuestion(tables: SheetTable[]): ImportQuestion[] {
  const open = tables.map(amountOfFoods).filter(({ isSettled }) => !isSettled)
  if (open.length === 0) return []
  return [
    {
      id: AMOUNT_KEY,
      title: 'Are the values of the foods for 100 g or for the amount beside them?',
      detail:
        'The file names an amount of each food, and doesn’t say what its values are for. Without grams a food can’t be kept by its serving.',
      kind: 'choice',
      options: [
        { value: 'hundred', label: '100 g' },
        { value: 'serving', label: 'The amount' },
        { value: NONE, label: 'Leave them out' },
      ],
      answer_key: AMOUNT_KEY,
      default: open[0]!.amount ?? NONE,
      visible: true,
    },
  ]
}

/** The words of rated columns, with how often each stands there. */
export interface RatedWords {
  header: string
  counts: Map<string, number>
}

const WORDS_KEY = 'scales'
const MOST_WORDS = 20

/** What words of a rated column usually stand for, out of ten. */
const WORD_VALUES: [words: RegExp, value: number][] = [
  [/^(excellent|amazing|great|perfect|τέλεια|άριστα|excelente|genial|😀|😃|😄|😁|🤩)/iu, 9],
  [/^((very )+good|very high|πολύ καλά|muy bien)/i, 8],
  [/^(good|fine|well|high|καλά|καλή|bien|buen|alto|alta|🙂|😊)/iu, 7],
  [/^(ok|okay|average|medium|med$|moderate|so.?so|μέτρια|έτσι κι έτσι|regular|normal|medio|😐)/iu, 5],
  [/^(low|poor|bad|tired|άσχημα|κακή|mal|bajo|baja|🙁|😕|😟)/iu, 3],
  [/^((very )+bad|very low|terrible|awful|χάλια|fatal|muy mal|😢|😭|😞)/iu, 1],
]

/** What a word of a rating stands for, out of ten; 0 leaves it out. */
export function wordScale(words: Iterable<string>, answers: ImportAnswers): Record<string, number> {
  const usual = [...words].map((word) => [word, WORD_VALUES.find(([known]) => known.test(word))?.[1] ?? 0])
  return { ...Object.fromEntries(usual), ...(readAnswer(answers, WORDS_KEY) as Record<string, number> | undefined) }
}

export function wordQuestion(all: RatedWords[]): ImportQuestion[] {
  const counts = new Map<string, number>()
  for (const { counts: own } of all) for (const [word, count] of own) counts.set(word, (counts.get(word) ?? 0) + count)
  if (counts.size === 0) return []
  const usual = wordScale(counts.keys(), {})
  return [
    {
      id: WORDS_KEY,
      title: `What do the words in ${[...new Set(all.map(({ header }) => `"${header}"`))].join(', ')} stand for?`,
      detail: 'A number from 1 to 10. With 0 a word is left out.',
      kind: 'scale',
      answer_key: WORDS_KEY,
      default: usual,
      visible: true,
      items: [...counts].map(([word, count]) => `${word} → ${usual[word]} in ${pluralize(count, 'answer')}`),
    },
  ]
}

/** Whoever writes so many different words tells a story. */
export const areRatings = ({ size }: ReadonlyMap<string, number>) => size > 0 && size <= MOST_WORDS
