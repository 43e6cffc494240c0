/*
 * Turns the cells of a file and the mapping of its sheets into one plan: who the people are, what
 * would be written for them, and what the coach still has to answer. The work goes in one
 * direction, and each stage needs the one before it: date orders first, then the people of lists
 * and diaries, then the readings of the sheets, then the matching of people to clients. Labels tie
 * the result together: entries, profiles and form submissions carry a label, and the plan's lookup
 * says whom it stands for. Answers given earlier come in with the mapping and override the
 * defaults, so planning again gives the coach's version.
 */
import { SUM_AT_END, TOTALS } from '@/data/import/headings'
import { sumOf } from '@/lib/base/numbers'
import { groupBy } from '@/lib/base/objects'
import { pluralize } from '@/lib/base/text'
import { leadingNumber } from '@/lib/import/cells'
import type {
  FoundClient,
  ImportAnswers,
  ImportClientResolution,
  ImportColumnMapping,
  ImportMapping,
  ImportPreview,
  ImportQuestion,
  ImportSheetMapping,
} from '@/lib/import/jobs/records'
import { namesAndMore } from '@/lib/import/jobs/result'
import type { ClientRow } from '../../accounts'
import { Refusal } from '../../errors'
import { hasWeeks } from './analysis/columns'
import { type FoodAmount, type FoodReading, readFoodTable } from './analysis/foods'
import { hasWords, isCheckIn, isSent, notOfClient } from './analysis/kinds'
import { type NutritionReading, readNutritionPlan, readSupplements, type Supplement } from './analysis/plans'
import { type ProgramReading, readProgram } from './analysis/program'
import { type FormReading, readQuestionnaire } from './analysis/questionnaire'
import type { SheetCells, SheetTable } from './analysis/tables'
import { withUnitsByHand } from './byHand'
import { type ClientDetails, type Listed, readClientList } from './clientLists'
import { fileOrder, ownOrder } from './dateOrder'
import { type EntryPlan, readMeasurements, type TableOutcome } from './measurements'
import { mayMean, plainName, wordsOf } from './names'
import { type FilePerson, type Match, type Mention, matchPeople, peopleIn } from './people'
import { amountAsked, amountQuestion } from './questions'
import { buildPlan, type MatchedExercise, matchExercises, namesMade, type PlanContent, plansMade } from './readings'
import type { Situation } from './situation'
import { mapInSteps, type Steps } from './steps'
import { nameInTitle } from './titles'
import { mentionsIn, numbersIn, tableOf, withListedNames, withPeopleById } from './whose'
import { datedSheet } from './yearQuestion'

/** Whom a name of the file stands for. */
export type Person =
  | { kind: 'client'; client: ClientRow }
  /** One label of the file stands for each. */
  | { kind: 'new'; label: string; name: string; contacts: Record<string, unknown> }
  | { kind: 'skipped' }

/** What a client list says of somebody. */
export interface Profile {
  /**
   * The key to personOf, like the labels of entries and submissions. It is not a name to show as
   * it stands, since it may carry an address or a day of birth in brackets.
   */
  label: string
  details: ClientDetails
}

type Named<Reading> = Reading & { name: string }

/** Everything that importing a mapping would write. The preview tells it, the import does it. */
export interface ImportPlan {
  mapping: ImportMapping
  personOf: (label: string) => Person
  /**
   * Only people with at least one counted row are here, while personOf answers for any label.
   */
  found: FoundClient[]
  profiles: Profile[]
  entries: EntryPlan[]
  tables: TableOutcome[]
  /** Measurements whose columns also become a template, when the coach wants one. */
  dailyLogs: { name: string; table: SheetTable }[]
  programs: {
    sheet: ImportSheetMapping
    own: SheetCells
    reading: Named<ProgramReading>
    exercises: MatchedExercise[]
  }[]
  nutritionPlans: {
    sheet: ImportSheetMapping
    /** From which each of its days comes. */
    sheets: number[]
    reading: Named<NutritionReading>
    content: PlanContent
  }[]
  supplements: Named<{ items: Supplement[] }>[]
  /** With the sheets that each was made from. */
  forms: Named<FormReading & { sheets: number[] }>[]
  foods: FoodReading[]
  /** Why some of them are left out. */
  foodsLost: string[]
  /** The one person whom the file is about. */
  subject: Person | null
  subjectName: string | null
  questions: ImportQuestion[]
  issues: NonNullable<ImportPreview['issues']>
  listStats: NonNullable<ImportPreview['stats']>
}

const READABLE = ', which the client can read'

/** As many as a review can send back. */
const MOST_PEOPLE = 25_000

/**
 * The id is sent out as the value of an option, and the answer is looked up under the same id in
 * the answers, "daily-log-3" for the sheet with index 3. Changing its form would orphan answers
 * that were already given.
 */
const structureId = (kind: string, { sheet_index }: ImportSheetMapping) => `${kind}-${sheet_index}`

export function* planImport(
  cells: SheetCells[],
  mapping: ImportMapping,
  practice: Situation,
  isFirst = false,
): Steps<ImportPlan> {
  // From here on everything reads this situation and not the practice it was made from, so that
  // the names of the file's own lists count too.
  const situation = withListedNames(cells, practice)
  const answers: ImportAnswers = mapping.answers ?? {}
  const fileName = situation.job.original_filename
  // A sheet without cells or without a table drops out here and yields nothing, but it stays in
  // the mapping that is returned.
  const sheets: { sheet: ImportSheetMapping; own: SheetCells; table: SheetTable }[] = []
  for (const sheet of mapping.sheets) {
    const own = cells[sheet.sheet_index]
    const table = own && tableOf(own, situation)
    if (own && table) sheets.push({ sheet, own, table })
    yield
  }
  // The order of day and month is worked out from the tables of all sheets with a target, also
  // those that are not to be imported. Sheets without a target have no say.
  const dates = fileOrder(
    sheets.flatMap(({ sheet, table }) => (sheet.target ? [table] : [])),
    answers,
    situation,
  )
  const { order } = dates
  const imported = sheets
    .filter(({ sheet }) => sheet.action === 'import')
    .map((one) => ({ ...one, sheet: withUnitsByHand(one, order, situation) }))
  const ofKind = (target: ImportSheetMapping['target']) => imported.filter(({ sheet }) => sheet.target === target)
  yield
  // The sheet's own order has to be settled first, because datedSheet reads with it. The spread
  // stands first for a reason: order and the joined questions must win over what datedSheet
  // returns, or the questions about the order would be lost.
  const dated = (one: (typeof sheets)[number]) => {
    const { order, questions } = ownOrder(one, dates.order, answers, situation)
    const found = datedSheet(one, order, answers, situation)
    return { ...found, order, questions: [...questions, ...found.questions] }
  }
  // Lists and diaries need each other's numbers, so this goes back and forth: the ids of the lists
  // help to read the diaries, the diaries then tell whether people are numbered at all, and only
  // with that are the numbers of the lists read for good.
  const ids = new Set(ofKind('clients').flatMap(({ table }) => numbersIn(table, true)))
  const diaries = [...ofKind('metric_entries'), ...ofKind('checkin_form')]
    .map(dated)
    .map((one) => ({ ...one, table: withPeopleById(one.table, ids) }))
  yield

  const isNumbered = diaries.some(({ table }) => numbersIn(table).some(Boolean))
  const lists: (Listed & { sheet: ImportSheetMapping; numbers: string[] })[] = []
  for (const { sheet, table } of ofKind('clients')) {
    const numbers = numbersIn(table, isNumbered)
    lists.push({ sheet, numbers, ...(yield* readClientList(sheet, table, order, situation.today)) })
  }
  // The mention is kept as an object beside its details, because peopleIn returns a map keyed by
  // the object itself: a copy would not be found when the profiles get their labels. One place for
  // the whole list makes its people stand side by side, which matchPeople takes as a sign that two
  // of them are two.
  const listed = lists.flatMap(({ sheet, people, numbers }) =>
    people.map(({ details, at }) => {
      const { full_name: name, email, phone, date_of_birth: born } = details
      return {
        details,
        mention: { name, email, phone, born, number: numbers[at], place: `list ${sheet.sheet_index}`, isListed: true },
      }
    }),
  )
  yield
  // The diaries are read with the listed names at hand, so the lists must be complete before this
  // point.
  const known = listed.map(({ mention }) => wordsOf(mention.name))
  const mentions = new Map(
    diaries.map(({ sheet, own, table, order }) => [sheet, mentionsIn(own, table, situation, order, known)]),
  )
  yield
  // Null stands for a row that names nobody. Those are dropped before people are made of the
  // mentions, and get an empty label afterwards. Listed people go in first, and that order lasts
  // through to the clients found.
  const named = new Set([...mentions.values()].flat())
  const { people, personOf: meant } = yield* peopleIn(
    [...listed.map(({ mention }) => mention), ...[...named].filter((one) => one !== null)],
    situation.clients,
  )
  // Counted after the spellings of one person have been merged, so a long diary of few people
  // passes however many rows it has.
  if (people.length > MOST_PEOPLE)
    throw new Refusal(422, `This file names more than ${MOST_PEOPLE.toLocaleString('en')} people. Split it up.`)
  const labelOf = (one: Mention | null) => (one ? meant.get(one)!.label : '')
  // The map is keyed by the sheet object that the diaries hold. Asking with the sheet of the same
  // index from the mapping may find nothing, as earlier steps can have replaced it by a copy.
  const labelsOf = (sheet: ImportSheetMapping) => mentions.get(sheet)!.map(labelOf)
  const tables: TableOutcome[] = []
  const measured = diaries.filter(({ sheet }) => sheet.columns?.length)
  // A day's own value comes before an average.
  const saysAverage = ({ target, header }: ImportColumnMapping) =>
    target !== null && [TOTALS, SUM_AT_END].some((words) => words.test(header ?? ''))
  // A rank, not a yes or no: 0 for plain days, 1 for weeks, 2 for a column that says average or
  // total, 3 for both. Tables are read one after another in that order, and sheets of equal rank
  // keep the order they had. The list of tables therefore follows the rank and not the file.
  const isSummary = ({ sheet, table, order }: (typeof measured)[number]) =>
    2 * Number(sheet.columns!.some(saysAverage)) + Number(hasWeeks(table, { order, labels: labelsOf(sheet) }))
  for (const { sheet, table, order } of measured.toSorted((a, b) => isSummary(a) - isSummary(b)))
    tables.push(yield* readMeasurements(sheet, table, { order, answers, labels: labelsOf(sheet) }, situation))
  yield

  const names = namesMade(mapping.sheets, cells, fileName)
  const nameOf = ({ sheet_index }: ImportSheetMapping) => names.get(sheet_index)!
  const structures: (NonNullable<ImportQuestion['options']>[number] & { visible: boolean })[] = []
  // Asking has a side effect: it also puts the option on the list from which the questions at the
  // end are built. It must therefore be called for whatever can be offered, even when the answer
  // is already no, or the checkbox would vanish. An explicit false is kept, and only a missing
  // answer falls back to the default. A daily log passes false, so it starts unchecked and lands
  // under "more-structures"; the extra texts of a form pass false and true, so they are unchecked
  // but in plain view.
  const isWanted = (kind: string, sheet: ImportSheetMapping, label: string, checked = true, visible = checked) => {
    const value = structureId(kind, sheet)
    structures.push({ value, label, checked, visible })
    return answers.structures?.[value] ?? checked
  }
  const supplements = ofKind('supplement_plan').flatMap(({ sheet, table }) =>
    isWanted('supplements', sheet, `Supplement plan "${nameOf(sheet)}"`)
      ? { name: nameOf(sheet), items: readSupplements(table) }
      : [],
  )
  // A sheet of measurements passes too when it has words in it, so one sheet can give both entries
  // and a form.
  const isForm = ({ sheet, table }: (typeof diaries)[number]) =>
    sheet.target === 'checkin_form' || (situation.mayWrite('checkin_form') && hasWords(table))
  // Sheets that ask the same are one form.
  const asked = groupBy(diaries.filter(isForm), ({ table }) => table.headers.join('\n'))
  // All parts of a group have the same headers, so the first sheet can speak for the others: it
  // gives the name and the id, and a column number means the same column in each of them.
  const forms = [...asked.values()].flatMap((parts) => {
    const [{ sheet, table }] = parts as [(typeof parts)[number]]
    const answered = parts.map((one) => ({ ...one, labels: labelsOf(one.sheet) }))
    const isOfPerson = answered.some(({ labels }) =>
      [...new Set(labels)].some((label) => mayMean(wordsOf(nameOf(sheet)), wordsOf(label)) && nameInTitle(label)),
    )
    // A sheet called after somebody who answers in it would otherwise give a form with that
    // person's name.
    const name = isOfPerson ? 'Check-in' : nameOf(sheet)
    const isUsual = parts.some(({ sheet, table }) => sheet.target === 'checkin_form' || isCheckIn(table))
    const past = parts.some(({ table }) => table.rows.length > 0) ? ' with its past answers' : ''
    const hint = isUsual ? '' : READABLE
    if (!isWanted('form', sheet, `Check-in form "${name}"${past}${hint}`, isUsual)) return []
    // Read once in full to learn which columns the form uses. Texts that are not the client's own
    // are then offered one by one, and stay out unless the coach ticks them. If any stay out, the
    // sheets are read again without them.
    const all = readQuestionnaire(answered)
    const leftOut = notOfClient(table, sheet).filter(
      (column) =>
        all.columns.includes(column) &&
        !isWanted(`text-${column}`, sheet, `Also "${table.headers[column]}"${READABLE}`, false, true),
    )
    const reading = leftOut.length > 0 ? readQuestionnaire(answered, leftOut) : all
    return { ...reading, name, sheets: parts.map(({ sheet }) => sheet.sheet_index) }
  })
  // The amount is null until it is known what the values are for, and the foods then wait;
  // foodsLost tells the coach so.
  const foodTables = ofKind('food_database')
    .filter(({ sheet }) => isWanted('foods', sheet, `The foods of "${sheet.sheet_name}" in your library`))
    .map(({ table }) => ({ table, amount: amountAsked(table, answers) }))
  const dailyLogs = diaries.flatMap(({ sheet, table }) =>
    sheet.target === 'metric_entries' &&
    isWanted('daily-log', sheet, `A daily log template from the columns of "${sheet.sheet_name}"`, false)
      ? { name: nameOf(sheet), table }
      : [],
  )

  const programs: ImportPlan['programs'] = []
  for (const { sheet, own, table } of ofKind('workout_program')) {
    const reading = { ...readProgram(own, table), name: nameOf(sheet) }
    programs.push({ sheet, own, reading, exercises: yield* matchExercises(reading, answers, situation) })
  }
  const nutritionPlans: ImportPlan['nutritionPlans'] = []
  // All sheets are read before any plan is built, since one plan can be made from several of them.
  const read = ofKind('nutrition_plan').map(({ sheet, own, table }) => ({
    sheet,
    own,
    reading: { ...readNutritionPlan(table), name: nameOf(sheet) },
  }))
  for (const one of plansMade(read, fileName))
    nutritionPlans.push({ ...one, content: yield* buildPlan(one.reading, situation) })

  const profiles = listed.map(({ details, mention }): Profile => ({ label: labelOf(mention), details }))
  // A sheet that also became a form is counted by its submissions alone. Counting its measurements
  // as well would show one row as two.
  const others = tables.filter(({ stats }) => !forms.some(({ sheets }) => sheets.includes(stats.sheet_index)))
  // This has to come before the matching: it adds the days to each person's places, and
  // matchPeople looks there to see who stands beside whom. Whoever has no row left is not matched
  // or shown.
  const inUse = yield* countRows(people, others, forms, profiles)
  // Texts alone make nobody a client, unless they have sent them.
  const sure = new Set([
    ...[...profiles, ...tables.flatMap(({ entries }) => entries)].map(({ label }) => label),
    ...diaries.flatMap(({ sheet, table }) => (isSent(table) ? labelsOf(sheet) : [])),
  ])
  // Somebody who would be created but appears in none of the sure places is skipped instead. The
  // choice is written in both spots, so that what is shown and what is done agree. With nobody in
  // doubt for them, whoQuestions then asks whose data it is.
  const matches = (yield* matchPeople(inUse, situation.clients)).map((match): Match => {
    if (match.usual.action !== 'create' || sure.has(match.found.label)) return match
    const usual = { action: 'skip' } as const
    return { ...match, usual, found: { ...match.found, usual } }
  })
  const found = matches.map((match) => match.found)
  const usual = Object.fromEntries(matches.map((match) => [match.found.label, match.usual]))
  // On the first pass the analysis decides for everybody. Later the stored choices stand, and only
  // those who became clients in the meantime are changed. The defaults for people not seen before
  // are used for the lookup below, but are not stored as if the coach had chosen them.
  const client_resolutions = isFirst
    ? usual
    : { ...mapping.client_resolutions, ...newlyKnown(matches, mapping, situation) }
  // A sheet that is switched on later brings people whom the coach has not seen yet.
  const personOf = peopleMeant(people, { ...usual, ...client_resolutions }, situation.clients)
  // The name given with the job goes first; without one, a file in which a single person was found
  // is about that person. If the name is not among those found, the practice is searched for it.
  const subjectName = situation.job.context.client_name || (found.length === 1 ? found[0]!.label : '')
  const subjectFound = found.find(({ label }) => plainName(label) === plainName(subjectName))
  const subject = subjectFound ? personOf(subjectFound.label) : subjectName ? knownPerson(subjectName, situation) : null

  return {
    mapping: {
      ...mapping,
      sheets: mapping.sheets.map(
        (sheet) => imported.find((one) => one.sheet.sheet_index === sheet.sheet_index)?.sheet ?? sheet,
      ),
      client_resolutions,
      ...(isFirst && { ambiguities: [...(mapping.ambiguities ?? []), ...whoQuestions(matches)] }),
    },
    personOf,
    found,
    profiles,
    tables,
    dailyLogs,
    entries: tables.flatMap((table) => table.entries),
    programs,
    nutritionPlans,
    supplements,
    // An empty form is of no use to whoever leaves its answers out.
    forms: forms.filter(
      ({ submissions }) => !submissions.length || submissions.some(({ label }) => personOf(label).kind !== 'skipped'),
    ),
    foods: foodTables.flatMap(({ table, amount }) => readFoodTable(table, situation.org_id, amount)),
    foodsLost: foodTables.flatMap(({ table, amount }) => foodsLost(table, amount) ?? []),
    subject: subject?.kind === 'skipped' ? null : subject,
    subjectName: subject?.kind === 'client' ? subject.client.full_name : subject?.kind === 'new' ? subject.name : null,
    questions: [
      ...dates.questions,
      ...diaries.flatMap((one) => one.questions),
      ...amountQuestion(ofKind('food_database').map(({ table }) => table)),
      ...[...groupBy(structures, ({ visible }) => visible)].map(([visible, options]) => ({
        id: visible ? 'structures' : 'more-structures',
        title: `What else ${visible ? 'should' : 'could'} be made from this file?`,
        kind: 'checkboxes',
        options: options.map(({ visible: _, ...option }) => option),
        visible,
      })),
    ],
    issues: [...tables.flatMap((table) => table.issues), ...lists.flatMap((list) => list.issues)],
    listStats: lists.map(({ sheet, people, skipped }) => ({
      sheet_index: sheet.sheet_index,
      rows_used: people.length,
      cells_used: sumOf(people.map(({ details }) => Object.keys(details).length)),
      rows_skipped: skipped,
    })),
  }
}

/** What becomes of the foods that can't be kept, or that wait until somebody says what their values are for. */
function foodsLost(table: SheetTable, amount: FoodAmount | null): string | null {
  // A row counts as a food when at least one cell has a number, so headings between the foods are
  // not reported as lost. With 40 such rows and 37 foods read, 3 are left out. The second reading
  // serves only for its length.
  const named = table.rows.filter(({ cells }) => cells.some((cell) => leadingNumber(cell) !== null)).length
  const lost = named - readFoodTable(table, '', amount).length
  if (lost <= 0) return null
  const hasNone = `${amount === 'serving' ? 'no grams beside them, ' : ''}no values, or more than anything can hold`
  const are = lost === 1 ? 'is' : 'are'
  return `${pluralize(lost, 'food')} ${are} left out: ${amount ? hasNone : 'nobody has said what the values are for'}.`
}

/** Those of whom something can be imported, with their rows and their days. */
function* countRows(
  people: FilePerson[],
  tables: TableOutcome[],
  forms: FormReading[],
  profiles: Profile[],
): Steps<FilePerson[]> {
  const byLabel = new Map(people.map((person) => [person.label, person]))
  // Every label counted here must belong to one of the people, as an unknown one would throw. The
  // counts and places are changed on the people themselves, so running this twice for the same
  // people would double their rows.
  const count = ({ label }: { label: string }) => (byLabel.get(label)!.rows += 1)
  profiles.forEach(count)
  // The position in this list goes in front of the day, as in "0 2024-05-01", so that two people
  // share a place only when they have the same day in the same table or form.
  const days = [...tables.map(({ entries }) => entries), ...forms.map(({ submissions }) => submissions)]
  for (const [at, of] of days.entries())
    yield* mapInSteps<{ label: string; day: string }, unknown>(of, ({ label, day }) =>
      byLabel.get(label)!.places.add(`${at} ${day}`),
    )
  for (const { rows } of tables) rows.forEach(count)
  for (const { submissions } of forms) submissions.forEach(count)
  return people.filter(({ rows }) => rows > 0)
}

/** Whom each label stands for, as the coach or the analysis says. */
function peopleMeant(
  people: FilePerson[],
  resolutions: Record<string, ImportClientResolution>,
  clients: ClientRow[],
): ImportPlan['personOf'] {
  const byId = new Map(clients.map((client) => [client.id, client]))
  const byLabel = new Map(people.map((person) => [person.label, person]))
  // Only one step is followed from one label to another. Two labels that point at each other would
  // otherwise call this without end; the second step is treated as a new person instead. A skip is
  // passed on: whoever stands for somebody skipped is skipped too.
  const personOf = (label: string, isFollowed = false): Person => {
    const resolution = resolutions[label]
    if (resolution?.action === 'skip') return { kind: 'skipped' }
    // Whoever of the file is meant may turn out to be a client.
    if (resolution?.action === 'match_new' && !isFollowed && resolution.name !== label)
      return personOf(resolution.name, true)
    const client = resolution?.action === 'match' && byId.get(resolution.client_id)
    if (client) return { kind: 'client', client }
    // Reached when nothing was decided, when somebody is to be created, or when the chosen client
    // is not among those given. Contacts without a value are dropped, and a label that nobody has
    // serves as the name itself.
    const { name = '', email, phone, born: date_of_birth } = byLabel.get(label) ?? {}
    const contacts = Object.fromEntries(Object.entries({ email, phone, date_of_birth }).filter(([, value]) => value))
    return { kind: 'new', label, name: name || label, contacts }
  }
  return (label) => personOf(label)
}

/** Whom the coach wanted to create, and who has become a client since the review: with another file, perhaps. */
function newlyKnown(matches: Match[], { client_resolutions = {} }: ImportMapping, { job, clients }: Situation) {
  // Say the coach chose to create "Anna Berg", and another file has made her a client since: the
  // match replaces the choice, and she is not created twice. A client who was there before the job
  // was last updated changes nothing, because the coach could have chosen them and did not.
  const since = new Set(clients.flatMap(({ id, created_at }) => (created_at! > job.updated_at! ? id : [])))
  const known = matches.filter(
    ({ found: { label }, usual }) =>
      usual.action === 'match' && since.has(usual.client_id) && client_resolutions[label]?.action === 'create',
  )
  return Object.fromEntries(known.map(({ found, usual }) => [found.label, usual]))
}

const MOST_ASKED = 3

/** What the coach should look at among the clients of the file, in a few lines. */
function whoQuestions(matches: Match[]): { question: string }[] {
  // The first three people in doubt get a line each and the rest share one. Five in doubt make
  // four lines: three questions and one that names the other two. Those skipped without any
  // candidate share a last line, so there are never more than five.
  const unsure = matches.filter((match) => match.unsure.length > 0)
  const asked = unsure.slice(0, MOST_ASKED).map(({ found, unsure }) => {
    const names = unsure.length > 3 ? `one of ${namesAndMore(unsure, 4)}` : unsure.join(' or ')
    return `Is "${found.label}" ${names}? Left out until you choose under "Clients in this file".`
  })
  const others = unsure.slice(MOST_ASKED).map(({ found }) => found.label)
  if (others.length > 0) asked.push(`The same question stands for ${namesAndMore(others, 6)}.`)
  const nobody = matches.flatMap(({ found, unsure, usual }) =>
    unsure.length === 0 && usual.action === 'skip' ? [found.label] : [],
  )
  if (nobody.length > 0)
    asked.push(
      `Whose data is in ${namesAndMore(
        nobody.map((label) => `"${label}"`),
        6,
      )}? Left out until you choose under "Clients in this file".`,
    )
  return asked.map((question) => ({ question }))
}

/** A program alone names nobody in its cells: the coach has said whose it is. */
function knownPerson(name: string, { called }: Situation): Person | null {
  // The name must lead to exactly one client. With two of that name nobody is taken, and the plan
  // has no subject.
  const [client, ...others] = called(name)
  return client && others.length === 0 ? { kind: 'client', client } : null
}
