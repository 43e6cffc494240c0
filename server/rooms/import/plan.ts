import { initialResolutions } from '@/lib/import/jobs/mapping'
import type {
  FoundClient,
  ImportAnswers,
  ImportClientResolution,
  ImportMapping,
  ImportPreview,
  ImportQuestion,
  ImportSheetMapping,
} from '@/lib/import/jobs/records'
import type { ClientRow } from '../../accounts'
import {
  type FoodReading,
  type NutritionReading,
  readFoodTable,
  readNutritionPlan,
  readSupplements,
  type SupplementReading,
} from './analysis/plans'
import { type ProgramReading, readProgram } from './analysis/program'
import { type FormReading, readQuestionnaire } from './analysis/questionnaire'
import type { SheetCells, SheetTable } from './analysis/tables'
import { type DateOrder, dateOrderOf } from './analysis/values'
import { type Profile, readClientList } from './clientLists'
import { type EntryPlan, readMeasurements, type TableOutcome } from './measurements'
import { findPeople, isPersonName, plainName } from './people'
import { buildPlan, type MatchedExercise, matchExercises } from './readings'
import type { Situation } from './situation'
import type { Steps } from './steps'
import { labelsOf, tableOf } from './whose'
import { datedSheet } from './yearQuestion'

/** Whom a name of the file stands for. */
export type Person = { kind: 'client'; client: ClientRow } | { kind: 'new'; name: string } | { kind: 'skipped' }

/** Everything that importing a mapping would write. The preview tells it, the import does it. */
export interface ImportPlan {
  mapping: ImportMapping
  personOf: (label: string) => Person
  found: FoundClient[]
  profiles: Profile[]
  entries: EntryPlan[]
  tables: TableOutcome[]
  /** Measurements whose columns also become a template, when the coach wants one. */
  dailyLogs: { sheet: ImportSheetMapping; table: SheetTable }[]
  programs: { sheet: ImportSheetMapping; reading: ProgramReading; exercises: MatchedExercise[] }[]
  nutritionPlans: { sheet: ImportSheetMapping; reading: NutritionReading; content: ReturnType<typeof buildPlan> }[]
  supplements: SupplementReading[]
  forms: FormReading[]
  foods: FoodReading[]
  /** The one person whom the file is about. */
  subject: Person | null
  subjectName: string | null
  questions: ImportQuestion[]
  issues: NonNullable<ImportPreview['issues']>
  listStats: NonNullable<ImportPreview['stats']>
}

const ORDER_QUESTION = 'date_order'

function orderQuestion(state: ReturnType<typeof dateOrderOf>): ImportQuestion[] {
  if (state === 'none') return []
  return [
    {
      id: ORDER_QUESTION,
      title: 'What comes first in the dates?',
      detail:
        state === 'either' ? 'The dates of this file can be read both ways.' : 'The dates of this file settle it.',
      kind: 'choice',
      options: [
        { value: 'dmy', label: 'The day (31/12)' },
        { value: 'mdy', label: 'The month (12/31)' },
      ],
      answer_key: ORDER_QUESTION,
      default: state === 'mdy' ? 'mdy' : 'dmy',
      visible: state === 'either',
    },
  ]
}

/** A file or sheet that is called after nobody makes no client, unless the coach says so. */
function withoutStrangers(found: FoundClient[], { job }: Situation): Record<string, ImportClientResolution> {
  const [only, ...others] = found
  const isNobody =
    only?.match_kind === 'none' && others.length === 0 && !job.context.client_name && !isPersonName(only.label)
  return isNobody ? { [only.label]: { action: 'skip' } } : {}
}

const structureId = (kind: string, { sheet_index }: ImportSheetMapping) => `${kind}-${sheet_index}`

export function* planImport(
  cells: SheetCells[],
  mapping: ImportMapping,
  situation: Situation,
  isFirst = false,
): Steps<ImportPlan> {
  const answers: ImportAnswers = mapping.answers ?? {}
  const sheets = mapping.sheets.flatMap((sheet) => {
    const own = cells[sheet.sheet_index]
    const table = own && tableOf(own, situation)
    return own && table ? [{ sheet, own, table }] : []
  })
  const imported = sheets.filter(({ sheet }) => sheet.action === 'import')
  const dates = sheets.flatMap(({ sheet, table }) =>
    (sheet.target ? table.rows : []).flatMap(({ cells }) => [
      cells[table.roles.date ?? -1],
      cells[table.roles.birth ?? -1],
    ]),
  )
  const orderState = dateOrderOf(dates)
  const order: DateOrder = (answers[ORDER_QUESTION] ?? (orderState === 'mdy' ? 'mdy' : 'dmy')) === 'mdy' ? 'mdy' : 'dmy'
  const ofKind = (target: ImportSheetMapping['target']) => imported.filter(({ sheet }) => sheet.target === target)
  yield
  const diaries = ofKind('metric_entries').map((one) => datedSheet(one, order, answers, situation))
  const questionnaires = ofKind('checkin_form').map((one) => datedSheet(one, order, answers, situation))
  yield

  const lists = ofKind('clients').map(({ sheet, table }) => ({
    sheet,
    ...readClientList(sheet, table, order, situation.today),
  }))
  // "ANNA BERG" and "Anna Berg" are one person, called as the file calls them first.
  const spellings = new Map<string, string>()
  const spelled = (name: string) => {
    const key = plainName(name)
    if (!spellings.has(key)) spellings.set(key, name)
    return spellings.get(key)!
  }
  for (const { full_name } of lists.flatMap(({ profiles }) => profiles)) spelled(full_name)
  const tables: TableOutcome[] = []
  for (const { sheet, own, table } of diaries) {
    const labels = labelsOf(own, table, situation).map((label) => label && spelled(label))
    tables.push(yield* readMeasurements(sheet, table, { order, answers, labels }, situation))
  }
  yield

  const structures: NonNullable<ImportQuestion['options']> = []
  const isWanted = (kind: string, sheet: ImportSheetMapping, label: string, checked = true) => {
    const value = structureId(kind, sheet)
    structures.push({ value, label, checked })
    return answers.structures?.[value] ?? checked
  }
  const supplements = ofKind('supplement_plan').flatMap(({ sheet, own, table }) =>
    isWanted('supplements', sheet, `Supplement plan "${sheet.sheet_name}"`) ? [readSupplements(own, table)] : [],
  )
  const forms = questionnaires.flatMap(({ sheet, own, table }) =>
    isWanted('form', sheet, `Check-in form "${sheet.sheet_name}" with its past answers`)
      ? [readQuestionnaire(own, table, order, labelsOf(own, table, situation))]
      : [],
  )
  const foods = ofKind('food_database').flatMap(({ sheet, table }) =>
    isWanted('foods', sheet, `The foods of "${sheet.sheet_name}" in your library`)
      ? readFoodTable(table, situation.org_id)
      : [],
  )
  const dailyLogs = diaries.filter(({ sheet }) =>
    isWanted('daily-log', sheet, `A daily log template from the columns of "${sheet.sheet_name}"`, false),
  )

  const profiles = lists.flatMap((list) => list.profiles)
  const found = findPeople(
    peopleNamed(tables, forms, profiles),
    situation.clients,
    profiles.map(({ full_name }) => full_name),
  )
  const client_resolutions = isFirst ? withoutStrangers(found, situation) : mapping.client_resolutions
  // A sheet that is switched on later brings people whom the coach has not seen yet.
  const resolutions = initialResolutions({ ...mapping, client_resolutions }, { clients_found: found })
  const people = new Map(
    found.map(({ label }) => [label, personFor(label, resolutions[label], situation.clients)] as const),
  )
  const personOf = (label: string) => people.get(label)!
  const subjectName = situation.job.context.client_name || (found.length === 1 ? found[0]!.label : '') || null
  const named = subjectName
    ? found.some(({ label }) => label === subjectName)
      ? personOf(subjectName)
      : knownPerson(subjectName, situation)
    : null

  return {
    mapping: { ...mapping, client_resolutions },
    personOf,
    found,
    profiles,
    tables,
    dailyLogs,
    entries: tables.flatMap((table) => table.entries),
    programs: ofKind('workout_program').map(({ sheet, own, table }) => {
      const reading = readProgram(own, table)
      return { sheet, reading, exercises: matchExercises(reading, answers, situation) }
    }),
    nutritionPlans: ofKind('nutrition_plan').map(({ sheet, own, table }) => {
      const reading = readNutritionPlan(own, table)
      return { sheet, reading, content: buildPlan(reading, situation) }
    }),
    supplements,
    forms,
    foods,
    subject: named?.kind === 'skipped' ? null : named,
    subjectName:
      named && named.kind !== 'skipped' ? (named.kind === 'client' ? named.client.full_name : named.name) : null,
    questions: [
      ...orderQuestion(orderState),
      ...[...diaries, ...questionnaires].flatMap((one) => one.questions),
      ...tables.flatMap((table) => table.questions),
      ...(structures.length > 0
        ? [
            {
              id: 'structures',
              title: 'What else should be made from this file?',
              kind: 'checkboxes',
              options: structures,
              visible: structures.some(({ checked }) => checked),
            },
          ]
        : []),
    ],
    issues: [...tables.flatMap((table) => table.issues), ...lists.flatMap((list) => list.issues)],
    listStats: lists.map(({ sheet, profiles, skipped }) => ({
      sheet_index: sheet.sheet_index,
      rows_used: profiles.length,
      rows_skipped: skipped,
    })),
  }
}

function peopleNamed(tables: TableOutcome[], forms: FormReading[], profiles: Profile[]) {
  const people = new Map<string, { label: string; rows: number; email?: string }>()
  const count = (label: string, email?: string) => {
    const known = people.get(label) ?? { label, rows: 0 }
    people.set(label, { ...known, rows: known.rows + 1, email: known.email ?? email })
  }
  for (const { full_name, email } of profiles) count(full_name, email)
  for (const { rows } of tables) for (const { label } of rows) count(label)
  for (const { submissions } of forms) for (const { label } of submissions) if (label) count(label)
  return [...people.values()]
}

function personFor(label: string, resolution: ImportClientResolution | undefined, clients: ClientRow[]): Person {
  if (resolution?.action === 'skip') return { kind: 'skipped' }
  if (resolution?.action === 'match_new') return { kind: 'new', name: resolution.name }
  const client = resolution?.action === 'match' && clients.find(({ id }) => id === resolution.client_id)
  return client ? { kind: 'client', client } : { kind: 'new', name: label }
}

/** A program alone names nobody in its cells: the coach has said whose it is. */
function knownPerson(name: string, { clients }: Situation): Person | null {
  const [found] = findPeople([{ label: name, rows: 1 }], clients, [])
  const id = found?.client_id ?? found?.suggested_client_id
  const client = clients.find((one) => one.id === id)
  return client ? { kind: 'client', client } : null
}
