/*
 * Drives file imports through the server's routes: a coach uploads a table, waits for its
 * analysis, gets a mapping back, confirms it, perhaps changed, and in many cases undoes it. The
 * assertions compare what the routes answer with the rows in the store, so a wrong count and a
 * wrong row both show. Uploads go through `analysed` or the `review` and `confirm` of `importer`,
 * while a few tests put a record into a rare state by hand and run the background job themselves.
 * Each test calls `practice()` for itself, and several count whole tables, which relies on
 * starting from a fresh store.
 */
import { expect, test, vi } from 'vitest'
import { shiftIsoDate } from '@/lib/base/dates'
import { writeAnswer } from '@/lib/import/jobs/answers'
import type { ImportJob } from '@/lib/import/jobs/records'
import { weekStartKey } from '@/lib/training-log/weeks'
import { clients, memberships } from '../../accounts'
import { coachWorkbook, toWorkbook } from '../../seed/imports'
import { type Answer, type Person, practice } from '../../testing'
import { untidy, withAi } from '../../testing/ai'
import { asShown, importer } from '../../testing/imports'
import { clientPlans, clientSessions } from '../client-training/records'
import { contentAssignments } from '../content/records'
import { formAssignments, formSubmissions } from '../forms/records'
import { metricEntries } from '../metrics/entries'
import { programPhases, programs } from '../program/records'
import { type WorkoutRow, workouts } from '../workout/records'
import { takeBackBrokenOff } from './confirm'
import { analyseImports } from './job'
import { keepCells, keptCells, removeCells } from './reading'
import { type ImportRow, imports, journal, readFiles } from './records'
import { atOnce } from './steps'

/**
 * The states that `analysed` waits through. A job in another state ends the wait, `failed`
 * included, so a test can read the error of a file that couldn't be analysed instead of running
 * into the timeout.
 */
const RUNNING = ['pending', 'extracting', 'analyzing']
/** On a busy machine what takes a moment can take seconds. */
const PATIENT = { timeout: 30_000, interval: 100 }

/** The wait for the thread that reads the file is real. */
async function analysed(
  coach: Person,
  orgId: string,
  name: string,
  bytes: Uint8Array | string,
  about: Record<string, string> = {},
) {
  const form = new FormData()
  form.append('org_id', orgId)
  // Each entry becomes a form field of its own with the key in brackets, so `{ client_name: 'X' }`
  // is sent as `context[client_name]`. Without entries the upload carries no context at all.
  for (const [key, value] of Object.entries(about)) form.append(`context[${key}]`, value)
  form.append('file', new File([bytes as BlobPart], name))
  const { data } = await coach.post('/imports', form)
  // `waitFor` calls the function again for as long as it throws, and the `expect` inside is what
  // throws while the analysis runs. The upload's own answer holds little more of use than the id,
  // so the job is fetched anew on each attempt and the last one fetched is returned.
  return vi.waitFor(async () => {
    const job: ImportJob = (await coach.get(`/imports/${data.id}`)).data
    expect(RUNNING).not.toContain(job.status)
    return job
  }, PATIENT)
}

const failed = ({ status, body }: Answer) => [status, body.message]

test('a workbook of seven kinds of sheet is read by rules, imported and taken back whole', async () => {
  const { owner, orgId, store, anna } = practice()
  const person = async (full_name: string) =>
    (await owner.post('/clients', { org_id: orgId, full_name })).data.id as string
  // Both clients must exist before the upload, because the review is expected to find one by the
  // exact name and the other by a shortened one. They also have to be there before `recordsNow` is
  // first called, or the comparison after the undo would count them as left over.
  const [felix, stavros] = [await person('Felix Brandner'), await person('Stavros Manis')]
  const recordsNow = () =>
    ['clients', 'org-metrics', 'programs', 'nutrition-plans', 'supplement-plans', 'forms', 'daily-log-templates'].map(
      async (path) => (await owner.get(`/${path}?org_id=${orgId}`)).data?.length,
    )
  const before = await Promise.all(recordsNow())

  const job = await analysed(owner, orgId, 'Old folder.xlsx', toWorkbook(coachWorkbook(new Date())), {
    client_name: 'Felix Brandner',
  })
  // Eight sheets for seven kinds: the last has no target, and the analysis must say so with null
  // instead of forcing it into one of the others. The order is that of the sheets in the workbook.
  expect(job.mapping!.sheets.map(({ target }) => target)).toEqual([
    'metric_entries',
    'clients',
    'workout_program',
    'nutrition_plan',
    'supplement_plan',
    'checkin_form',
    'food_database',
    null,
  ])
  const { preview } = job
  expect(preview!.clients_found!.map(({ label, match_kind }) => [label, match_kind])).toEqual([
    ['Paula Winter', 'none'],
    ['Felix Brandner', 'exact'],
    ['Stavros M.', 'fuzzy'],
  ])
  expect(preview!.programs![0]!.repaired!.map(({ reads_as }) => reads_as)).toEqual(['6-8', '8-12', '10-12', '5-8'])
  // `toMatchObject` lets the objects hold further fields but wants an array of the same length, so
  // these three are the whole list of issues. A fourth column that is wrongly complained about
  // fails the test as much as a missing one.
  expect(preview!.column_issues).toMatchObject([
    { column: 'D', problem: 'no number', samples: ['n/a'] },
    { column: 'C', problem: 'outside 20 to 350', samples: ['18600'] },
    { column: 'G', problem: 'No metric of yours has this name', samples: ['Grip strength'] },
  ])

  const mapping = asShown(job)
  // Sheets without a disposition are left as they are. For the others `assign` gives what the
  // sheet holds to the client, which is why a main plan of that client can be looked up further
  // down.
  for (const sheet of mapping.sheets) if (sheet.disposition) sheet.disposition = 'assign'
  const done: ImportJob = (await owner.post(`/imports/${job.id}/confirm`, { mapping })).data
  expect(done.result).toMatchObject({ clients_created: [{ full_name: 'Paula Winter' }], clients_updated: 1 })
  // 189.6 pounds on the first day, and a good mood is a seven.
  const ofFelix = store.list(metricEntries, { client_id: felix }, { order: 'recorded_date' })
  // 189.6 × 0.45359 is 86.001, and one digit of precision allows a difference of less than 0.05. A
  // value left in pounds or converted twice would be far outside that.
  expect(ofFelix.find(({ metric_key }) => metric_key === 'sys-weight')!.value).toBeCloseTo(86, 1)
  const ofStavros = store.list(metricEntries, { client_id: stavros })
  expect(ofStavros.filter(({ metric_key }) => metric_key === 'sys-mood').map(({ value }) => value)).toContain(7)
  const plan = store.first(clientPlans, { client_id: felix, is_main: true })!
  expect(plan.template_name).toBe('Push Pull Legs')
  // Of the running week's workouts only those stand on the calendar that its last days have room for.
  const nextWeek = { from: shiftIsoDate(weekStartKey(plan.start_date!, 1), 7) }
  // The range has a `from` and no end, so it counts the sessions of all later weeks too, not just
  // of the next one. Leaving out the first week keeps the number the same on whichever weekday the
  // test runs, since the workbook is made for the current date.
  expect(store.count(clientSessions, { client_plan_id: plan.id, scheduled_date: nextWeek })).toBe(9)
  expect(store.list(formSubmissions, { client_id: felix })).toHaveLength(2)

  // The second confirmation has to be refused without harm to the first: the undo right after it
  // must still find the complete result and take back as many values as were written.
  expect(failed(await owner.post(`/imports/${job.id}/confirm`, { mapping }))[0]).toBe(409)
  const { result } = (await owner.post(`/imports/${job.id}/undo`)).data as ImportJob
  expect(result!.undone).toEqual({ entries_deleted: result!.entries_written, clients_removed: 1 })
  // The counts are the same as before the import although one client was updated by it, since an
  // undo removes the client that the import made and leaves those who were there. Counts alone
  // wouldn't show a value left behind, hence the look at one of the measured rows.
  expect(await Promise.all(recordsNow())).toEqual(before)
  expect(store.get(metricEntries, ofFelix[0]!.id)).toBeUndefined()
  expect((await owner.get(`/clients/${anna.id}`)).status).toBe(200)
})

test('a Greek list with commas and semicolons; a second import writes nothing, and an edited value outlasts the undo', async () => {
  const { owner, orgId, store, anna } = practice()
  // The semicolon separates the columns because the comma is taken for decimals: 70,5 is 70.5. Two
  // rows with a weight and a sleep value each make the four entries expected below. The 13 can
  // only be a day, which settles the order of day and month.
  const text = 'Ημερομηνία;Όνομα;Βάρος (kg);Ύπνος\n13/01/2026;Anna Berg;70,5;7,5\n14/01/2026;Anna Berg;70,1;8'
  const first = await analysed(owner, orgId, 'ζυγίσεις.csv', text)
  const done = (await owner.post(`/imports/${first.id}/confirm`, { mapping: asShown(first) })).data as ImportJob
  expect(done.summary_counts).toEqual({ entries: 4, clients_created: 0 })
  const weight = store.list(metricEntries, { client_id: anna.id, metric_key: 'sys-weight' })
  expect(weight.map(({ recorded_date, value }) => [recorded_date, value])).toEqual([
    ['2026-01-13', 70.5],
    ['2026-01-14', 70.1],
  ])

  // The same file again writes no entries, but the second import still counts as a holder of the
  // four values. That is what the order of the two undos below depends on.
  const second = await analysed(owner, orgId, 'ζυγίσεις.csv', text)
  const again = (await owner.post(`/imports/${second.id}/confirm`, { mapping: asShown(second) })).data as ImportJob
  expect(again.summary_counts).toEqual({ entries: 0, clients_created: 0 })

  // The change has to come before the undos. Of the four values this one no longer is what the
  // imports wrote, so the last undo deletes three and the 69 stays as the client's one weight.
  store.update(metricEntries, weight[0]!.id, { value: 69 })
  const undo = async ({ id }: ImportJob) => (await owner.post(`/imports/${id}/undo`)).data.result.undone
  // Both imports hold the values, so they go with the last one.
  expect(await undo(first)).toEqual({
    entries_deleted: 0,
    clients_removed: 0,
    kept: [expect.stringMatching(/^Kept until the other import .*: 4 measured values/)],
  })
  expect(await undo(second)).toMatchObject({ entries_deleted: 3 })
  expect(store.list(metricEntries, { client_id: anna.id }).map(({ value }) => value)).toEqual([69])
})

// With no column for names, the name of the file decides. One that reads like a person's name
// makes a client who gets both rows, so 2 × 1 entries; a general word makes nobody, and 2 × 0
// means that the rows are dropped instead of being given to somebody by chance.
test.each([
  ['measurements.csv', 0],
  ['Paula Winter.csv', 1],
])('the rows of "%s", which names nobody, make %s clients', async (name, created) => {
  const { owner, orgId } = practice()
  const job = await analysed(owner, orgId, name, 'Date,Weight (kg)\n2026-01-13,70\n2026-01-14,71')
  const done = (await owner.post(`/imports/${job.id}/confirm`, { mapping: asShown(job) })).data as ImportJob
  expect(done.summary_counts).toEqual({ entries: 2 * created, clients_created: created })
})

test('what is no spreadsheet, what is not theirs and what comes too late end in a plain message', async () => {
  const { owner, stranger, restricted, assistant, orgId, boris } = practice()
  // The name says XLSX but the content is plain text that starts like a PDF, so the message has to
  // come from reading the bytes and not from the ending.
  const pdf = await analysed(owner, orgId, 'contract.xlsx', '%PDF-1.4 a contract')
  expect(pdf).toMatchObject({ status: 'failed', error: 'This file is not a spreadsheet. Choose an XLSX or CSV file.' })

  const text = 'Date,Name,Weight (kg)\n2026-01-13,Anna Berg,70\n2026-01-13,Boris Dahl,90'
  const own = await analysed(restricted, orgId, 'weights.csv', text)
  // The second person is a client of the practice, but not one this coach may see. The review
  // answers `none`, as for an unknown name, and so doesn't tell that such a client exists.
  expect(own.preview!.clients_found!.map(({ match_kind }) => match_kind)).toEqual(['exact', 'none'])
  // Here the mapping names the hidden client by id, which the review never offered. The
  // confirmation has to check the ids it is sent against what the coach may see, and the message
  // starts with the label from the file so that the coach knows which row is meant.
  const theirs = { ...asShown(own), client_resolutions: { 'Boris Dahl': { action: 'match', client_id: boris.id } } }
  const refused = await restricted.post(`/imports/${own.id}/confirm`, { mapping: theirs })
  expect([refused.status, refused.body.message]).toEqual([422, expect.stringMatching(/^Boris Dahl: /)])
  const foreign = asShown(own)
  // Index 2 is the weight column, after the date and the name. A target that isn't among the
  // coach's metrics is refused already when the preview is asked for, not just on confirming.
  foreign.sheets[0]!.columns![2]!.target = 'somebody-elses-metric'
  expect((await restricted.post(`/imports/${own.id}/preview`, { mapping: foreign })).status).toBe(422)

  const byOwner = await analysed(owner, orgId, 'weights.csv', text)
  expect((await restricted.get(`/imports/${byOwner.id}`)).status).toBe(404)
  expect((await restricted.get(`/imports?org_id=${orgId}`)).data).toHaveLength(1)
  // `toBeGreaterThan(400)` leaves open which refusal it is, such as 401, 403 or 404, but a plain
  // 400 would fail, since that would speak of a malformed request and not of a missing right.
  for (const other of [stranger, assistant]) expect((await other.get(`/imports/${own.id}`)).status).toBeGreaterThan(400)

  // The order counts: a cancelled import can't be confirmed any more, but it can be deleted.
  // Confirming after the deletion would test something else.
  expect((await owner.post(`/imports/${byOwner.id}/cancel`)).data.status).toBe('cancelled')
  expect((await owner.post(`/imports/${byOwner.id}/confirm`, { mapping: asShown(byOwner) })).status).toBe(409)
  expect((await owner.delete(`/imports/${byOwner.id}`)).status).toBe(200)
})

test('with a provider the AI sorts the sheets and columns; what it invents is not taken, and without it the rules serve', async () => {
  const { owner, orgId } = practice()
  const text = 'Date,Name,Morning number,Mystery\n2026-01-13,Anna Berg,70,4\n2026-01-14,Anna Berg,71,5'
  const columns = [
    { column: 'C', target: 'sys-weight', unit: 'kg' },
    { column: 'D', target: 'no-such-metric' },
  ]
  const provider = await withAi()
  const answer = { summary: 'Weights of Anna.', sheets: [{ sheet_index: 0, target: 'metric_entries', columns }] }
  // The same answer is given once as clean JSON and once in an untidy form, and both must lead to
  // the same mapping. The unknown metric for column D becomes null and doesn't spoil the good
  // advice for column C. The date and the name have null as well, since a target names a metric.
  for (const said of [JSON.stringify(answer), untidy(answer)]) {
    provider.says = () => said
    const job = await analysed(owner, orgId, 'weights.csv', text)
    expect(job.mapping!.summary).toContain('read by the AI. Weights of Anna.')
    expect(job.mapping!.sheets[0]!.columns!.map(({ target }) => target)).toEqual([null, null, 'sys-weight', null])
    expect(job.mapping!.ambiguities).toMatchObject([
      { question: expect.stringContaining('"Morning number" as Weight') },
    ])
  }
  // A reply without any JSON must not fail the import: the rules take over. The notes are sent
  // along because only the AI could have used them, and the summary has to tell the coach that
  // they had no effect.
  provider.says = () => 'I would rather not.'
  const again = await analysed(owner, orgId, 'weights.csv', text, { notes: 'My notes' })
  expect(again.mapping!.summary).toContain('read by rules, not by an AI, so your notes could not be used')
})

test('the file’s own unit stands against the AI’s, and a unit that only the AI names is asked about', async () => {
  const { owner, orgId } = practice()
  const provider = await withAi()
  // Gives the model's advice for one column and returns what became of it. The model says pounds
  // each time, so what differs between the calls is the heading and the target of the sheet. Index
  // 2 is column C, the one that the advice is about, and the questions are narrowed to those that
  // offer a choice.
  const advise = async (header: string, target: string | null) => {
    const columns = [{ column: 'C', target: 'sys-weight', unit: 'lbs' }]
    provider.says = () => ({ json: { summary: '', sheets: [{ sheet_index: 0, target, columns }] } })
    const { mapping, preview } = await analysed(owner, orgId, 'w.csv', `Date,Name,${header}\n2026-01-13,Anna Berg,71.2`)
    const [sheet] = mapping!.sheets
    const questions = preview?.questions?.filter(({ kind }) => kind === 'choice').map(({ title }) => title)
    return { action: sheet!.action, unit: sheet!.columns?.[2]?.unit, questions }
  }
  // The heading says kg and the model says lbs: the heading wins and nothing is asked. In the next
  // call the heading is silent, so the model's pounds are a guess that the coach has to settle, as
  // 71.2 could be either.
  expect(await advise('Weight (kg)', 'metric_entries')).toMatchObject({ unit: 'kg', questions: [] })
  expect(await advise('Weight', 'metric_entries')).toMatchObject({ questions: ['Which unit is "Weight" in?'] })
  // Only a plain "nothing" leaves a sheet out that the rules can read.
  expect(await advise('Weight (kg)', 'the daily measurements')).toMatchObject({ action: 'import' })
  expect(await advise('Weight (kg)', null)).toMatchObject({ action: 'skip' })
})

test('columns that a model counts one off don’t stand against the headings', async () => {
  const { owner, orgId } = practice()
  const provider = await withAi()
  // The model puts the weight in A, the waist in B and the arms in C, though the date stands in A
  // and those three in B, C and D. Taken literally, dates would be read as weights. The result
  // must follow the headings, with null for the date and for the last column, which the model
  // never mentioned.
  const columns = ['sys-weight', 'sys-waist', 'sys-arms'].map((target, at) => ({ column: 'ABC'[at]!, target }))
  provider.says = () => ({ json: { summary: '', sheets: [{ sheet_index: 0, target: 'metric_entries', columns }] } })
  const { mapping } = await analysed(
    owner,
    orgId,
    'w.csv',
    'Date,Weight (kg),Waist,Arm,Number\n2026-01-13,71.2,80,30,4',
  )
  expect(mapping!.sheets[0]!.columns!.map(({ target }) => target)).toEqual([
    ...[null, 'sys-weight', 'sys-waist', 'sys-arms', null],
  ])
})

test('what coaches write in their own sheets: names in two columns, thousands with a point, months as words', async () => {
  const { owner, orgId, store, anna } = practice()
  // Traps in a few cells: 8.000 steps are 8000, 1.070,5 is 1070.5 and so outside the range for a
  // weight, and "-" is no value. 120/80 becomes two metrics. The second row ends after the waist,
  // so it has neither arm nor blood pressure, and its short length must not shift the other cells.
  const text = [
    'First name;Last name;Date;Bodyweight;Λίπος %;Steps;Waist;Left arm;Blood pressure',
    'Anna;Berg;03-Mar-26;70,5;24,5;8.000;-;30,5;120/80',
    'Anna;Papadaki;04-Mar-26;1.070,5;24,4;10.250;80',
  ].join('\n')
  const job = await analysed(owner, orgId, 'weigh-ins.csv', text)
  expect(job.preview!.clients_found).toMatchObject([
    { label: 'Anna Berg', match_kind: 'exact', client_id: anna.id },
    { label: 'Anna Papadaki', match_kind: 'none' },
  ])
  expect(job.preview!.column_issues).toMatchObject([{ column: 'D', problem: 'outside 20 to 350' }])
  await owner.post(`/imports/${job.id}/confirm`, { mapping: asShown(job) })
  const values = store.list(metricEntries, {}).map((entry) => [entry.metric_key, entry.recorded_date, entry.value])
  // Both people's entries are listed together, sorted by metric and day. The arm has null as its
  // value because a measurement of one side isn't stored there but with its side. There is no
  // weight for 4 March: the one out of range is left out, while the rest of its row is kept.
  expect(values.toSorted()).toEqual([
    ['sys-arms', '2026-03-03', null],
    ['sys-bodyfat', '2026-03-03', 24.5],
    ['sys-bodyfat', '2026-03-04', 24.4],
    ['sys-bp-diastolic', '2026-03-03', 80],
    ['sys-bp-systolic', '2026-03-03', 120],
    ['sys-steps', '2026-03-03', 8000],
    ['sys-steps', '2026-03-04', 10250],
    ['sys-waist', '2026-03-04', 80],
    ['sys-weight', '2026-03-03', 70.5],
  ])
})

test('pounds, inches and feet of a file are taken for what they are', async () => {
  const { owner, orgId, store, anna } = practice()
  // This has to come before the first file. It is what makes a bare number count as pounds or
  // inches for this client; where a cell names its unit, as in "56 kg", that still goes first.
  await owner.patch(`/clients/${anna.id}`, { unit_system: 'imperial' })
  const take = async (name: string, text: string, client_name = '') => {
    const job = await analysed(owner, orgId, name, text, { client_name })
    await owner.post(`/imports/${job.id}/confirm`, { mapping: asShown(job) })
  }
  const valuesOf = (metric_key: string) =>
    store.list(metricEntries, { metric_key }, { order: 'recorded_date' }).map(({ value }) => Number(value!.toFixed(1)))

  await take('said.csv', 'Date,Weight,Neck\n2026-03-03,125 lbs,13\n2026-03-04,56 kg,13.5', 'Anna Berg')
  // 125 × 0.45359 is 56.7 while the 56 kg beside it stays as it is, so the unit is read per cell
  // and not per column. The neck has no unit: 13 × 2.54 is 33.0 and 13.5 × 2.54 is 34.3.
  expect(valuesOf('sys-weight')).toEqual([56.7, 56])
  expect(valuesOf('sys-neck')).toEqual([33, 34.3])
  // Only who counts in pounds weighs 125 without saying of what.
  await take('bare.csv', 'Date,Weight\n2026-03-05,125\n2026-03-06,124', 'Anna Berg')
  expect(valuesOf('sys-weight')).toEqual([56.7, 56, 56.7, 56.2])

  // One column holds six ways of writing a height. 71 inches are 180.3 cm and 5 feet 11 are the
  // same 71 inches, which gives four times 180; 182 and 1.82 give the other two. The bare 71 can't
  // be centimetres for a grown person, so here the size of the number tells the unit.
  const heights = ['71', '182', '1.82', "5'11", '5 ft 11 in', '71 in']
  const names = ['Otto Klein', 'Mia Brandt', 'Ravi Shah', 'Lucy Ward', 'Igor Babic', 'Tess Monroe']
  const people = heights.map((height, at) => `${names[at]},p${at}@mail.example,${height}`)
  await take('people.csv', ['Name,Email,Height', ...people].join('\n'))
  const imported = store.list(clients, {}).filter(({ full_name }) => names.includes(full_name))
  expect(imported.map(({ height_cm }) => height_cm).toSorted()).toEqual([180, 180, 180, 180, 182, 182])
})

// Each row holds a name, a file and the values expected for 12 January 2026. Some sums: 34 1/2
// inches × 2.54 is 87.63; 12st 4lb is 172 pounds, so 78.018 kg; 450 minutes are 7.5 hours; 11:30
// in the evening is 23 × 60 + 30 = 1410 minutes; 2.000 ml are 2 litres. The row of averages in the
// diary and the "Week" column must leave no entry, and fat in kilograms must not be taken for a
// percentage.
test.each([
  [
    'a Greek diary',
    'Ημ/νία;Βάρος;Περιφέρεια μέσης;Μπράτσο Δ;Μπράτσο Α;Λίπος\nΔευτέρα 12/1/26;82,5 κιλά;90,5;34;33,5;22,5%\nΜέσος όρος;82,5;90;34;33;22',
    { 'sys-weight': 82.5, 'sys-waist': 90.5, 'sys-arms': [33.5, 34], 'sys-bodyfat': 22.5 },
  ],
  ['Greek pounds', 'Ημερομηνία;Βάρος (λίβρες)\n12/1/2026;125,5', { 'sys-weight': 56.926 }],
  [
    'units without brackets',
    'Date,Weight lbs,Waist,Sleep,Steps,Week\nMon 12/1/2026,125.5,34 1/2,6h 45m,9.8k,1',
    { 'sys-weight': 56.926, 'sys-waist': 87.63, 'sys-sleep': 6.75, 'sys-steps': 9800 },
  ],
  ['fat in kilograms', 'Date,Body fat (kg),Body fat (%)\n12/1/2026,18.5,22', { 'sys-bodyfat': 22 }],
  ['both sides in one cell', 'Date,Arms L/R\n12/1/2026,31/32', { 'sys-arms': [31, 32] }],
  ['stones', 'Date,Weight (morning)\n12 Ιανουαρίου 2026,12st 4lb', { 'sys-weight': 78.018 }],
  [
    'water and hours',
    'Ημερομηνία;Νερό (ml);Ύπνος;Ώρα ύπνου;Θερμίδες\n12/1/2026;2.000;450 λεπτά;11:30 μ.μ.;1.850',
    { 'sys-water': 2, 'sys-sleep': 7.5, 'sys-sleep-bedtime': 1410, 'sys-calories': 1850 },
  ],
])('%s is read as it is meant', async (_, text, expected) => {
  const { owner, orgId, store } = practice()
  const job = await analysed(owner, orgId, 'log.csv', text, { client_name: 'Anna Berg' })
  await owner.post(`/imports/${job.id}/confirm`, { mapping: asShown(job) })
  const entries = store.list(metricEntries, { recorded_date: '2026-01-12' })
  // Compares the entries of that one day with those of the whole table. A date read as 1 December,
  // or a row of averages stored under another day, would otherwise go unnoticed, because the check
  // below sees just the one day.
  expect(entries).toHaveLength(store.count(metricEntries, {}))
  // Metrics with two sides have no `value`, so the pair of left and right stands in for it. In the
  // diary the right arm comes first, 34 and then 33,5, and the expected pair is still left before
  // right: [33.5, 34].
  expect(
    Object.fromEntries(
      entries.map(({ metric_key, value, left_value, right_value }) => [metric_key, value ?? [left_value, right_value]]),
    ),
  ).toEqual(expected)
})

test('dates without a year are read, and the coach can say which year it was', async () => {
  const { owner, orgId, store } = practice()
  const text = 'Date,Weight\n3 Μαρ,70\n10 Μαρ,71'
  const job = await analysed(owner, orgId, 'log.csv', text, { client_name: 'Anna Berg' })
  // The question is found by its first example, which shows how a date from the file was read. The
  // second option is picked, not the first, and the expected days are built from that option's
  // value, so the test holds in whatever year it runs.
  const { answer_key, options } = job.preview!.questions!.find(({ items }) => items?.[0]?.startsWith('3 Μαρ → '))!
  const mapping = { ...asShown(job), answers: writeAnswer({}, answer_key!, options![1]!.value) }
  await owner.post(`/imports/${job.id}/confirm`, { mapping })
  const days = store.list(metricEntries, {}).map(({ recorded_date }) => recorded_date)
  expect(days.toSorted()).toEqual(['03-03', '03-10'].map((day) => `${options![1]!.value}-${day}`))
})

test('a questionnaire with American dates has as many answers in its review as rows', async () => {
  const { owner, orgId } = practice()
  // 3/9/2026 alone could be 3 September. The 16 in the second row can't be a month, so the whole
  // column puts the month first and the first answer is of 9 March. The dates are looked at in the
  // mapping, before anything is confirmed.
  const text =
    'Timestamp,How did you sleep this week?,What was hard?\n3/9/2026 10:00:00,Well,Nothing\n3/16/2026 9:30:00,Badly,Travel'
  const job = await analysed(owner, orgId, 'answers.csv', text, { client_name: 'Anna Berg' })
  expect(job.mapping!.sheets[0]!.form!.submissions).toEqual(['2026-03-09', '2026-03-16'])
})

test('a Greek list of clients: surnames first, two-digit years, and the day since when', async () => {
  const { owner, orgId, store, anna } = practice()
  const text =
    'Ονοματεπώνυμο;Ημερομηνία εγγραφής;Ημ. γέννησης;Φύλο\nBerg Anna;1/9/2025;13/4/90;Γ\nΝίκος Μάνης;1/9/2025;3/4/85;Α'
  const job = await analysed(owner, orgId, 'πελάτες.csv', text)
  // The surname stands first in the file, so the known client is merely suggested and not taken as
  // an exact match. The empty object for the second row asks for nothing but that there is one,
  // which fixes the number of people found at two.
  expect(job.preview!.clients_found).toMatchObject([{ match_kind: 'fuzzy', suggested_client_id: anna.id }, {}])
  await owner.post(`/imports/${job.id}/confirm`, { mapping: asShown(job) })
  // 3/4/85 is read as 3 April, because 13/4/90 in the row above can only have the day first. The
  // two-digit year belongs to the last century here, as 2085 would lie in the future.
  expect(store.first(clients, { full_name: 'Νίκος Μάνης' })).toMatchObject({
    date_of_birth: '1985-04-03',
    gender: 'male',
  })
})

test('one cell of a column tells what the others mean: "M" beside "H" is a woman, and 12/25/90 puts the month first', async () => {
  const { owner, orgId, store } = practice()
  // Neither row can be read alone. "M" would be a man in many lists, but beside "H" it is a woman,
  // and 03/04/85 becomes 4 March because the 25 in the other row can't be a month. The deciding
  // cell comes second, so the column must be looked through before its first cell is converted.
  const text = 'Nombre;Sexo;Nacimiento\nLucía Navarro;M;03/04/85\nPablo Ruiz;H;12/25/90'
  const job = await analysed(owner, orgId, 'socios.csv', text)
  await owner.post(`/imports/${job.id}/confirm`, { mapping: asShown(job) })
  expect(store.first(clients, { full_name: 'Lucía Navarro' })).toMatchObject({
    gender: 'female',
    date_of_birth: '1985-03-04',
  })
  expect(store.first(clients, { full_name: 'Pablo Ruiz' })).toMatchObject({ gender: 'male' })
})

test('sheets that are called after workouts are one program', async () => {
  const { owner, orgId, store } = practice()
  const rows = [
    ['Exercise', 'Sets', 'Reps'],
    ['Squat', '3', '8'],
  ]
  const sheets = ['Push', 'Legs'].map((name) => ({ name, rows }))
  const job = await analysed(owner, orgId, 'Spring block.xlsx', toWorkbook(sheets))
  expect(job.preview!.intent).toContain('The program "Spring block" goes to your program library.')
  await owner.post(`/imports/${job.id}/confirm`, { mapping: asShown(job) })
  const [program, ...others] = store.list(programs, { org_id: orgId, name: 'Spring block' })
  // Had each sheet become a program, there would be one called "Push". The single program takes
  // its name from the file without the ending, and the sheets become the names of its workouts, in
  // their order, within one phase.
  expect([others, store.count(programs, { org_id: orgId, name: 'Push' })]).toEqual([[], 0])
  const [phase] = store.list(programPhases, { program_id: program!.id })
  expect(store.list(workouts, { program_phase_id: phase!.id }).map(({ name }) => name)).toEqual(['Push', 'Legs'])
})

test('a program says its effort, loads and sets in its own way, also where the spreadsheet program made dates of them', async () => {
  const { owner, orgId, store } = practice()
  // Two cells are ranges that a spreadsheet program has turned into dates: 2008-10-12 was 12-10-8
  // repetitions, and 2026-08-07 was an effort of 7-8. "5x5" holds sets and repetitions in one cell
  // while the column for repetitions is empty.
  const rows = [
    ['Άσκηση', 'Σετ', 'Επαναλήψεις', 'Κιλά', 'RPE'],
    ['Πιέσεις', '4', '2008-10-12', '62,5', '2026-08-07'],
    ['Κάθισμα', '5x5', null, '100', '8'],
    ['Σανίδα', '3', '45 δευτ.', null, null],
  ]
  const job = await analysed(owner, orgId, 'plan.xlsx', toWorkbook([{ name: 'Plan', rows }]))
  await owner.post(`/imports/${job.id}/confirm`, { mapping: asShown(job) })
  const [{ content_json }] = store.list(workouts, { name: 'Workout 1' }) as [WorkoutRow]
  const lines = content_json!.sections.flatMap(({ groups }) => groups.flatMap(({ exercises }) => exercises))
  // The effort is turned into repetitions left in reserve, counted from ten: 8 gives 2, and 7-8
  // gives 2-3. The load has no field of its own among these and goes into the note for the client
  // as it was written, with its comma. Where the file says nothing, the fields are empty strings.
  expect(
    lines.map((line) => [line.setsCount, line.metric1Value, line.metric2Value, line.coachNotesClientVisible]),
  ).toEqual([
    [4, '12-10-8', '2-3', 'Load: 62,5 kg'],
    [5, '5', '2', 'Load: 100 kg'],
    [3, '45 sec', '', ''],
  ])
})

test('an exercise is the one of the library that is called so, never one of several kinds of it', async () => {
  const here = practice()
  const { owner, orgId, store } = here
  const add = async (name: string, aliases_json: string[] = []) =>
    (await owner.post('/exercises', { org_id: orgId, name, aliases_json })).data.id
  // The alias is what makes "Squat" this exercise, although "Box Squat" holds the word as well.
  // "Leg curl" fits two kinds equally and has no alias, so it must stay unmatched instead of
  // taking one of them.
  const back = await add('Back Squat', ['Squats'])
  for (const name of ['Box Squat', 'Slider Leg Curl', 'Seated Leg Curl']) await add(name)
  const { review, confirm } = importer(here)
  const job = await review('plan.csv', 'Exercise,Sets,Reps\nSquat,3,5\nLeg curl,3,12')
  expect(job.preview!.programs![0]!.exercises).toMatchObject([{ matched_name: 'Back Squat' }, { matched: false }])
  await confirm(job)
  // Newest first, so that the destructuring takes the workout just imported even if the practice
  // had others before. The row keeps both the library's exercise and the file's own word for it,
  // so the client still sees what the coach wrote.
  const [{ content_json }] = store.list(workouts, {}, { order: '-created_at' }) as [WorkoutRow]
  const [squat] = content_json!.sections.flatMap(({ groups }) => groups.flatMap(({ exercises }) => exercises))
  expect(squat).toMatchObject({ exerciseId: back, coachNotesClientVisible: 'Squat', ownName: 'Squat' })
})

// An empty name can mean "as above" or "unknown", and the other rows tell which. Where names head
// a block, the row below belongs to them and four values are written. Where nearly each row has
// its name, the gap is unclear, and the 99 is dropped instead of being given to the person above.
test.each([
  [
    'once above their rows',
    'Anna Berg,12/1/2026,70\n,13/1/2026,71\nBoris Dahl,12/1/2026,90\n,13/1/2026,91',
    [70, 71, 90, 91],
  ],
  ['in each row but one', 'Anna Berg,12/1/2026,70\nAnna Berg,13/1/2026,71\n,13/1/2026,99', [70, 71]],
])('names that stand %s make nobody up', async (_, rows, weights) => {
  const { owner, orgId, store } = practice()
  const job = await analysed(owner, orgId, 'weights.csv', `Name,Date,Weight\n${rows}`)
  const done: ImportJob = (await owner.post(`/imports/${job.id}/confirm`, { mapping: asShown(job) })).data
  expect(done.summary_counts).toEqual({ entries: weights.length, clients_created: 0 })
  expect(
    store
      .list(metricEntries, {})
      .map(({ value }) => value)
      .toSorted(),
  ).toEqual(weights)
})

test('a client whom only a sheet switched on later names is found, not created again', async () => {
  const { owner, orgId } = practice()
  const rows = [
    ['Date', 'Name', 'Weight'],
    ['2026-01-12', 'Anna Berg', 70],
  ]
  const job = await analysed(owner, orgId, 'a.xlsx', toWorkbook([{ name: 'Log', rows }]))
  // The resolutions are emptied, as if the sheet had been left out of the review and nobody had
  // been asked about its names. The confirmation then has to look for the client itself; trusting
  // the empty list would create a second one of the same name.
  const mapping = { ...job.mapping!, client_resolutions: {} }
  const done: ImportJob = (await owner.post(`/imports/${job.id}/confirm`, { mapping })).data
  expect(done.summary_counts).toEqual({ entries: 1, clients_created: 0 })
})

test('many values are written in parts: nobody waits, a client deleted meanwhile gets none, and the undo takes all', async () => {
  const here = practice()
  const { owner, store, orgId } = here
  const { review, confirm } = importer(here)
  const days = Array.from({ length: 1000 }, (_, day) => shiftIsoDate('2023-01-01', day))
  const rows = ['Mia Brandt', 'Otto Klein', 'Zoe Winter'].flatMap((name) => days.map((day) => `${name},${day},70`))
  const job = await confirm(await review('weights.csv', ['Name,Date,Weight (kg)', ...rows].join('\n')))
  // `entries_written` already tells the full 3 × 1000 while part of the rows are still to come, so
  // it isn't a measure of progress. Until the status changes, undo and delete get 409, because
  // they would race with the writing.
  expect(job).toMatchObject({ status: 'importing', result: { entries_written: 3000 } })
  expect(store.count(metricEntries, {})).toBeLessThan(3000)
  const url = `/imports/${job.id}`
  expect([(await owner.post(`${url}/undo`)).status, (await owner.delete(url)).status]).toEqual([409, 409])
  // Has to happen while values are still being written. This client's thousand are missing at the
  // end, both those written before and those that were waiting, which leaves 2000 entries and two
  // clients for the undo.
  await owner.delete(`/clients/${store.first(clients, { full_name: 'Zoe Winter' })!.id}`)

  await vi.waitFor(async () => expect((await owner.get(url)).data.status).toBe('completed'), PATIENT)
  expect(store.count(metricEntries, { org_id: orgId })).toBe(2000)
  expect((await owner.post(`${url}/undo`)).data.result.undone).toEqual({ entries_deleted: 2000, clients_removed: 2 })
  expect(store.count(metricEntries, { org_id: orgId })).toBe(0)
})

test('values that wait to be written are safe from other imports, and a coach is told when they wait for long', async () => {
  const here = practice()
  const { owner, store } = here
  const { review, confirm } = importer(here)
  const listed = await confirm(await review('clients.csv', 'Name,Email\nMia Brandt,mia@mail.example'))
  const weights = (from: string, count: number, value: number) =>
    review(
      'weights.csv',
      [
        'Name,Date,Weight (kg)',
        ...Array.from({ length: count }, (_, day) => `Mia Brandt,${shiftIsoDate(from, day)},${value}`),
      ].join('\n'),
    )
  // All three are reviewed before one is confirmed, so none of the reviews knows of the others'
  // values. The second has a single row for a day that the first covers too, with 99 instead of
  // 70. The first ends in 2016 and the third starts in 2018, so the two long ones never touch.
  const [first, same, later] = [
    await weights('2010-01-01', 2500, 70),
    await weights('2010-01-01', 1, 99),
    await weights('2018-01-01', 2500, 80),
  ]
  vi.spyOn(console, 'error').mockImplementation(() => {})
  const put = store.put.bind(store)
  const full = vi.spyOn(store, 'put').mockImplementation((of, record) => {
    if ((of as unknown) === metricEntries) throw new Error('The disk is full')
    return put(of, record)
  })
  const { id } = await confirm(first)
  const now = async () => (await owner.get(`/imports/${id}`)).data as ImportJob
  await vi.waitFor(async () => expect((await now()).stage_detail).toContain('could not be written yet'), PATIENT)
  full.mockRestore()

  // The values of the first import were claimed when it was confirmed, so the 99 for the same day
  // finds its place taken. The client from the list can't be removed either, as values are still
  // meant for them, and the undo names who was kept.
  expect((await confirm(same)).result!.entries_written).toBe(0)
  const { undone } = (await owner.post(`/imports/${listed.id}/undo`)).data.result
  expect(undone).toMatchObject({ clients_removed: 0, kept: [expect.stringContaining('Mia Brandt')] })
  await confirm(later)
  await vi.waitFor(async () => expect(await now()).toMatchObject({ status: 'completed', stage_detail: null }), PATIENT)
  // The range ends before the third import begins, so what is listed belongs to the first. 2500
  // times 70 shows that nothing was lost while writing failed, nothing was written twice, and the
  // 99 didn't get in.
  expect(store.list(metricEntries, { recorded_date: { to: '2017-12-31' } }).map(({ value }) => value)).toEqual(
    Array(2500).fill(70),
  )
})

test('an import of one new client can be undone, and stays in the list', async () => {
  const here = practice()
  const { review, confirm } = importer(here)
  const { id } = await confirm(await review('mia.csv', 'Name,Date,Weight (kg)\nMia Brandt,2023-01-01,70'))
  const { status, data } = await here.owner.post(`/imports/${id}/undo`)
  expect([status, data.result.undone]).toEqual([200, { entries_deleted: 1, clients_removed: 1 }])
  // An undo doesn't delete the record of the import. It can still be fetched and is marked as
  // undone.
  expect((await here.owner.get(`/imports/${id}`)).data.status).toBe('undone')
})

test('files that wait for their review together make a new client once, who outlasts both undos with a note', async () => {
  const here = practice()
  const { owner, store } = here
  const { review, confirm } = importer(here)
  const list = await review('clients.csv', 'Name,Email\nOtto Klein,otto@mail.example')
  // The diary is reviewed while the client doesn't exist yet and gives just the first name. Both
  // reviews therefore plan a new client, and it is left to the confirmations, which run side by
  // side, to end up with one, who has the email from the list.
  const diary = await review('weights.csv', 'Name,Date,Weight (kg)\nOtto,2023-01-01,80')
  await new Promise((resolve) => setTimeout(resolve, 2))
  await Promise.all([confirm(list), confirm(diary)])
  const [otto, ...others] = store.list(clients, {}).filter(({ full_name }) => full_name.startsWith('Otto'))
  expect([otto!.email, others]).toEqual(['otto@mail.example', []])
  // A pause of two milliseconds keeps the times of the import and of the note apart. Whether a
  // client was used since is a question of later or not, and within the same millisecond that
  // couldn't be told.
  await new Promise((resolve) => setTimeout(resolve, 2))
  await owner.post(`/clients/${otto!.id}/notes`, { content: 'Called him.' })
  await confirm(await review('more.csv', 'Name,Date,Weight (kg)\nOtto Klein,2023-01-01,80\nOtto Klein,2023-01-02,81'))
  // Undone one after another, oldest first. The value of 1 January stands in two of the files and
  // so goes with the later one. The note keeps the client, but none of the measured values may be
  // left.
  for (const { id } of store.list(imports, {}, { order: 'created_at' })) await owner.post(`/imports/${id}/undo`)
  expect([store.count(clients, { id: otto!.id }), store.count(metricEntries, { client_id: otto!.id })]).toEqual([1, 0])
})

test('a list says who is paused or has left, where its words are plain and its "State" is none of the country', async () => {
  const here = practice()
  const { owner, store, orgId } = here
  const { review, confirm } = importer(here)
  await owner.post('/clients', { org_id: orgId, full_name: 'Nils Roth' })
  // Five people are new, as one stands twice: first cancelled, then active, and ends up active.
  // "On hold" makes the one paused and "Left" the one archived. The last row is a client who is
  // there already; their status is only reported and not changed. The "State" column holds
  // abbreviations of places and must not be taken for the status.
  const rows = [
    'Otto Klein,o@x.example,WA,active',
    'Mia Brandt,m@x.example,CA,On hold',
    'Jan Wolf,j@x.example,OR,Left',
    'Ada Lund,a@x.example,OR,cancelled',
    'Ada Lund,a@x.example,OR,Active',
    'Eva Holm,e@x.example,CA,sometimes',
    'Nils Roth,,CA,frozen',
  ]
  const job = await review('members.csv', ['Name,Email,State,Membership status', ...rows].join('\n'))
  expect(job.preview!.intent).toEqual([
    expect.stringContaining('5 clients will be created (1 as paused, 1 as archived)'),
    expect.stringContaining('left as recorded: status "paused" of Nils Roth'),
  ])
  // The heading counts as row 1, so the sixth person is in row 7, as the coach sees it in the
  // spreadsheet. An unreadable status doesn't keep the person out: they arrive as active.
  expect(job.preview!.issues).toEqual([{ row: 7, column: 'status', problem: '"sometimes" can\'t be read' }])
  const { id } = await confirm(job)
  const statuses = store.list(clients, { org_id: orgId }).map(({ full_name, status }) => [full_name, status])
  expect(Object.fromEntries(statuses)).toMatchObject({
    'Otto Klein': 'active',
    'Mia Brandt': 'paused',
    'Jan Wolf': 'archived',
    'Ada Lund': 'active',
    'Eva Holm': 'active',
    'Nils Roth': 'active',
  })
  expect((await owner.post(`/imports/${id}/undo`)).data.result.undone).toEqual({
    entries_deleted: 0,
    clients_removed: 5,
  })
})

test('the review of a client list names the forms and files that new clients get by themselves', async () => {
  const here = practice()
  const { owner, store, orgId } = here
  const { review, confirm } = importer(here)
  const listOf = (status: string) =>
    review('members.csv', `Name,Email,Status\nOtto Klein,o@x.example,active\nMia Brandt,m@x.example,${status}`)
  // Checked before forms and folder are set up, so that the line about what new clients get is
  // shown to come from the settings. At this point the review has nothing but the number of
  // clients to tell.
  expect((await listOf('active')).preview!.intent).toEqual([expect.stringContaining('2 clients will be created')])

  const fields_json = [{ id: 'q1', type: 'short_text', label: 'How are you?', order: 0 }]
  const form = async (category: string, status: string) =>
    (await owner.post('/forms', { org_id: orgId, name: category, category, status, fields_json })).data.id
  const defaultIntakeFormId = await form('intake', 'active')
  // The paused feedback form is set as a default as well, but the sentences below speak of the
  // intake form alone: a default that isn't active is given to nobody and mustn't be promised.
  const defaultFeedbackFormId = await form('feedback', 'paused')
  await owner.put('/org-settings', { org_id: orgId, settings_json: { defaultIntakeFormId, defaultFeedbackFormId } })
  await owner.post('/content-folders', { org_id: orgId, name: 'Welcome', give_to_new_clients: true })
  const told = async (status: string) => (await listOf(status)).preview!.intent!.slice(1)
  expect(await told('active')).toEqual(['They get the usual intake form and files for new clients.'])
  // With a paused client in the list, one sentence would be wrong for part of them. The files go
  // to both, the form to those who are active, and the confirmation below has to do just what was
  // announced: one form assignment, two of the folder.
  expect(await told('paused')).toEqual([
    'They get the usual files for new clients.',
    'Those who are active get the usual intake form.',
  ])

  await confirm(await listOf('paused'))
  const [otto, mia] = ['Otto Klein', 'Mia Brandt'].map((full_name) => store.first(clients, { full_name })!.id)
  expect(store.list(formAssignments, {}).map(({ client_id }) => client_id)).toEqual([otto])
  expect(store.list(contentAssignments, {}).map(({ target_id }) => target_id)).toEqual([otto, mia])
})

test('a list whose words for a status are unknown says that all arrive as active', async () => {
  const { preview } = await importer(practice()).review(
    'a.csv',
    'Name,Email,Status\nOtto Klein,o@x.example,B\nMia Brandt,m@x.example,A',
  )
  // Where none of the words in a column can be read, the notice is given once for the column, with
  // what happens instead, so that a long list doesn't end in one complaint per row.
  expect(preview!.column_issues).toMatchObject([{ column: 'C', problem: expect.stringContaining('arrive as active') }])
})

test('a corrected file names what is recorded otherwise and stays', async () => {
  const { review, confirm } = importer(practice())
  const file = [
    'Date,Name,Weight (kg),What went well?,What was hard?,What comes next?',
    '2026-01-12,Anna Berg,70,Sleep,Sweets,Walks',
    '2026-01-12,Boris Dahl,90,Food,Work,Squats',
  ].join('\n')
  await confirm(await review('weekly.csv', file))
  // `replace` with a string changes the first place only, so one weight and one answer differ from
  // what was confirmed. The review has to name the person and the day, because a second import
  // doesn't overwrite: whoever wants the corrected value must know where to enter it.
  const { preview } = await review('weekly.csv', file.replace('70', '71').replace('Food', 'Meals'))
  expect(preview!.intent).toEqual([
    'Nothing new: all 2 measured values are already recorded, 1 of them with another value than in this file: Weight of Anna Berg on 12 Jan 2026.',
    expect.stringContaining('than in this file: Anna Berg on 12 Jan 2026, Boris Dahl on 12 Jan 2026.'),
  ])
})

test('an undo keeps the clients who have been used since, and says so', async () => {
  const here = practice()
  const { owner, store } = here
  const { review, confirm } = importer(here)
  const job = await confirm(
    await review('clients.csv', 'Name,Email\nOtto Klein,otto@mail.example\nMia Brandt,m@mail.example'),
  )
  const otto = store.first(clients, { full_name: 'Otto Klein' })!
  // As a client counts as used when something happened after the import, the note must bear a
  // later time than the import does. Of the two clients made, the one with the note stays and the
  // other goes.
  await new Promise((resolve) => setTimeout(resolve, 2))
  await owner.post(`/clients/${otto.id}/notes`, { content: 'Called him.' })
  const { result } = (await owner.post(`/imports/${job.id}/undo`)).data as ImportJob
  expect(result!.undone).toEqual({
    entries_deleted: 0,
    clients_removed: 1,
    kept: ['Kept, because used or changed since the import: 1 client (Otto Klein).'],
  })
})

// The extra brackets are needed because `each` spreads a row over the arguments: the inner list is
// to arrive as one argument, `names`. The case with two plans matters since the second takes the
// main place from the first, and the undo has to get back to the plan before both.
test.each([[['Plan A']], [['Plan A', 'Plan B']]])(
  'an undo of %j, assigned to a client, gives them back the plan that was the main one',
  async (names) => {
    const here = practice()
    const { owner, anna } = here
    const { review, confirm } = importer(here)
    const plansNow = async () =>
      (await owner.get(`/clients/${anna.id}/nutrition-plans`)).data.map((plan: Record<string, unknown>) => [
        plan.name,
        plan.is_main,
      ])
    for (const name of ['Rest days', 'Training days']) {
      const { data } = await owner.post(`/clients/${anna.id}/nutrition-plans`, { name, plan_type: 'structured' })
      await owner.post(`/client-nutrition-plans/${data.id}/set-main`)
    }
    const before = await plansNow()
    // Makes sure of the starting point: of the two plans made by hand, exactly one is the main
    // one. If that weren't so, the comparison at the end could hold without having shown anything.
    expect(before.filter(([, isMain]: [string, boolean]) => isMain)).toHaveLength(1)

    const rows = [
      ['Meal', 'Food', 'Quantity', 'Calories'],
      ['Breakfast', 'Oats', '80 g', 303],
    ]
    const sheets = names.map((name) => ({ name, rows }))
    const job = await review('plans.xlsx', toWorkbook(sheets), { client_name: 'Anna Berg' })
    const mapping = asShown(job)
    for (const sheet of mapping.sheets) sheet.disposition = 'assign'
    const done = await confirm(job, mapping)
    expect(await plansNow()).toHaveLength(before.length + names.length)
    const { result } = (await owner.post(`/imports/${done.id}/undo`)).data as ImportJob
    expect(result!.undone!.kept).toBeUndefined()
    // Sorted on both sides, as the order of the list isn't the point. What has to match are the
    // names together with which of them is the main plan.
    expect((await plansNow()).toSorted()).toEqual(before.toSorted())
  },
)

test('whoever lacks the right to a kind of sheet can’t confirm one that a colleague has uploaded', async () => {
  const here = practice()
  const { store, server, orgId } = here
  const job = await importer(here).review('Plan.csv', 'Day,Exercise,Sets,Reps\nDay 1,Back squat,3,8')
  const colleague = server.member('Mona', orgId, 'coach', { permissions: { can_edit_training: false } })
  // The answer is 403 and not 404, since the colleague may see the import and lacks just the right
  // to edit training. The import must stay ready for review, so that somebody with the right can
  // still confirm it.
  expect((await colleague.post(`/imports/${job.id}/confirm`, { mapping: asShown(job) })).status).toBe(403)
  expect(store.count(programs, { org_id: orgId })).toBe(0)
  expect(store.must(imports, job.id).status).toBe('ready_for_review')
})

test.each([false, true])(
  'an import that was broken off is taken back, and can be confirmed anew (its coach has left the team: %s)',
  async (hasLeft) => {
    const here = practice()
    const { store, server, owner, restricted, orgId } = here
    // The helper uploads and confirms as its `owner`, so the restricted coach is put in that
    // place. That coach can then be taken off the team without the practice losing its real owner,
    // who confirms again further down.
    const { review, confirm } = importer({ ...here, owner: { ...restricted, orgId } })
    const { id } = await confirm(await review('mia.csv', 'Name,Date,Weight (kg)\nMia Brandt,2023-01-01,70'))
    const noted = store.must(journal, id)
    store.put(journal, {
      ...noted,
      steps: noted.steps.map((step) => (step.kind === 'made' ? { ...step, at: '' } : step)),
    })
    // Sets up by hand what a stop in the middle leaves behind: the import is complete, but its
    // status says it is still running and its result is gone. What has to be taken back can then
    // be learnt from the journal alone.
    const broken = store.update(imports, id, { status: 'importing', result: null })
    const member = store.first(memberships, { org_id: orgId, user_id: restricted.user!.id })!
    if (hasLeft) await owner.delete(`/team/memberships/${member.id}`)

    await takeBackBrokenOff(server.jobContext())
    const mine = importer(here)
    expect([store.count(clients, { full_name: 'Mia Brandt' }), mine.values()]).toEqual([0, {}])
    // The earlier mapping with the status as it is now. The confirmation has to work again and
    // make the client once, which would fail if the journal or the first attempt's values still
    // stood in the way.
    const again = { ...broken, status: store.must(imports, id).status } as ImportJob
    expect(await mine.confirm(again)).toMatchObject({ status: 'completed', result: { entries_written: 1 } })
    expect(store.count(clients, { full_name: 'Mia Brandt' })).toBe(1)
  },
)

test('a file of somebody who has left the team is still analysed', async () => {
  const { owner, restricted, orgId, store, server } = practice()
  const csv = 'Name,Date,Weight (kg)\nAnna Berg,2023-01-01,70'
  const { id } = await analysed(restricted, orgId, 'a.csv', csv)
  await owner.delete(`/team/memberships/${store.first(memberships, { user_id: restricted.user!.id })!.id}`)
  // The first analysis was finished while the coach was still on the team, so the import is set
  // back to pending after they have left. The job is then called directly, with nobody signed in.
  store.update(imports, id, { status: 'pending' })
  await analyseImports(server.jobContext())
  expect(store.must(imports, id).status).toBe('ready_for_review')
})

test('a file that twice ended the server is not read a third time, and holds up no other', async () => {
  const { owner, orgId, store, server } = practice()
  // Two tries are noted and the status is that of a reading in progress, as a crash would leave
  // it. The word "twice" in the error shows that it was given up because of the count and not
  // because its file can't be found on the disk.
  const stuck = store.insert(imports, {
    ...{ org_id: orgId, created_by: owner.user!.id, original_filename: 'a.csv', file_size: 1, disk_name: 'gone' },
    ...{ context: { contains: [], client_name: '', notes: '' }, status: 'extracting', tries: 2 },
  })
  await analyseImports(server.jobContext())
  expect(store.must(imports, stuck.id)).toMatchObject({ status: 'failed', error: expect.stringContaining('twice') })
  expect((await analysed(owner, orgId, 'b.csv', 'Date,Weight\n2026-01-13,70')).status).toBe('ready_for_review')
})

test('the cells of a large file are kept in parts and come back as they were', () => {
  const { store, orgId } = practice()
  // The rows mix numbers, text and null, and there are enough of them to need more than one part.
  // The small sheets hold the cases that are easily lost on the way: a sheet without rows, an
  // empty row between others, and the details on where the rows stood, with one number per row.
  const rows = Array.from({ length: 30_000 }, (_, at) => [at, `row ${at}`, null, 4])
  const sheets = [
    { name: 'Log', rows },
    { name: 'Empty', rows: [] },
    { name: 'Other', rows: [['a'], [], ['b']], part: 'row 3', numbers: [3, 4, 5], beside: ['Goal: 75 kg'] },
  ]
  atOnce(keepCells(store, { id: 'large', org_id: orgId } as ImportRow, sheets))
  expect(store.count(readFiles, {})).toBeGreaterThan(2)
  expect(atOnce(keptCells(store, 'large'))).toEqual(sheets)
  // The parts belong to the import by its id alone, so removing them has to find each of them. A
  // single one left behind would make the count differ from zero.
  removeCells(store, 'large')
  expect(store.count(readFiles, {})).toBe(0)
})
