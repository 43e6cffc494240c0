/*
 * Drives whole imports of workbooks and CSV text, then checks what was announced beforehand and
 * what is stored afterwards. Each case builds its own practice, so nothing carries over between
 * cases, while imports within one case do build on each other and their order matters. An import
 * has two steps: review takes a file name and its content and returns a job with a preview and a
 * mapping, and confirm carries that job out. Where the coach decides something, the test copies
 * the mapping with asShown, changes it and hands it to confirm. The file name is real input, since
 * clients, forms and programs can be named after it.
 */
import { expect, test } from 'vitest'
import { formQuestions } from '@/lib/forms/questions'
import { contentRows } from '@/lib/training-log/contentRows'
import { clients } from '../../accounts'
import { toWorkbook } from '../../seed/imports'
import { practice } from '../../testing'
import { asShown, importer } from '../../testing/imports'
import { clientPlans, clientSessions } from '../client-training/records'
import { recordSubmission } from '../forms/answerValues'
import { formSubmissions, forms, type SubmissionRow } from '../forms/records'
import { metricEntries } from '../metrics/entries'
import { fatigueWeeks } from '../program/fatigue'
import { planAsOwner } from '../program/owner'
import { programs } from '../program/records'
import { type WorkoutRow, workouts } from '../workout/records'

/**
 * Taken from the helper's own signature, so that the typed table of cases further down follows it
 * when it changes.
 */
type Sheets = Parameters<typeof toWorkbook>[0]

/** The answers that are stored, by client and day. */
function answersIn({ store }: ReturnType<typeof practice>) {
  // The order is by time alone. Answers that two clients gave at the same minute have no fixed
  // order here, which is why tests with several clients sort the lines before they compare.
  return store.list(formSubmissions, {}, { order: 'submitted_at' }).map((sent) => {
    // The labels come from the copy of the questions that the submission itself holds, so a line
    // can still be built after its form was renamed or deleted.
    const questions = (sent.form_fields_json ?? []) as { id: string; label: string }[]
    // A question whose id has no key in the responses is dropped from the line, so an absent
    // answer shows as an absent part and not as an empty one. A key that holds null would still be
    // printed.
    const answers = questions.flatMap(({ id, label }) =>
      id in sent.responses_json ? `${label}: ${sent.responses_json[id]}` : [],
    )
    const who = store.get(clients, sent.client_id!)!.full_name
    // Cuts an ISO time down to month, day and minute: "2026-11-01T12:00:00.000Z" becomes
    // "11-01T12:00".
    return [who, sent.submitted_at.slice(5, 16), ...answers].join(' | ')
  })
}

test('the words of a client’s own check-in sheet become answers, its weights stay measured values, and both come once', async () => {
  const here = practice()
  const { review, confirm, values } = importer(here)
  const rows = [
    ['Week', 'Date', 'Weight', 'Steps', 'Wins', 'Coach notes'],
    [1, '2026-11-01', 72.6, '8k', 'Meal prep', 'Seems tired'],
    [2, '2026-11-08', 72.1, '9k', 'Ran 5k', null],
  ]
  const file = toWorkbook([{ name: 'Check-ins', rows }])
  const job = await review('Hannah Lowe.xlsx', file)
  // Here the samples hold headings and not cells. The two columns reported are the ones that must
  // not turn up among the answers below.
  expect(job.preview!.column_issues!.flatMap(({ samples }) => samples)).toEqual(['Week', 'Coach notes'])
  await confirm(job)
  const answers = [
    'Hannah Lowe | 11-01T12:00 | Weight: 72.6 | Steps: 8k | Wins: Meal prep',
    'Hannah Lowe | 11-08T12:00 | Weight: 72.1 | Steps: 9k | Wins: Ran 5k',
  ]
  // A date without a time is stored at noon. The weight appears both here, as the client's answer,
  // and below, as a measured value.
  expect(answersIn(here)).toEqual(answers)
  expect(values()).toMatchObject({ 'sys-weight 2026-11-01': 72.6, 'sys-weight 2026-11-08': 72.1 })
  // The same file under the same name once more: the list of answers has to stay equal, not merely
  // contain the old ones.
  await confirm(await review('Hannah Lowe.xlsx', file))
  expect(answersIn(here)).toEqual(answers)
})

// The last element is the state that the review proposes, not the result. Only a heading worded as
// a question is on from the start; a sheet called a check-in does not turn "Comment" on.
test.each([
  ['Log', 'Comment', false],
  ['Log', 'How did you feel?', true],
  ['Weekly check in', 'Comment', false],
])(
  'in the sheet "%s" the words below "%s" are answers unless the coach says otherwise: %s',
  async (name, heading, isOn) => {
    const here = practice()
    const { review, confirm } = importer(here)
    const rows = ['Anna Berg', 'Bo Dahl'].map((who) => ['2026-12-06', who, 82, `Fine, says ${who}`])
    const job = await review('a.xlsx', toWorkbook([{ name, rows: [['Date', 'Client', 'Weight', heading], ...rows] }]))
    // The option can sit under any of the questions put to the coach, so all their options are
    // searched for it by value.
    const form = job.preview!.questions!.flatMap(({ options = [] }) => options).find(({ value }) => value === 'form-0')
    expect(form!.checked).toBe(isOn)
    // Switching the option on by hand makes the three cases end alike, which shows that the
    // proposal is a default and not a limit.
    await confirm(job, { ...asShown(job), answers: { structures: { 'form-0': true } } })
    expect(answersIn(here).toSorted()).toEqual([
      `Anna Berg | 12-06T12:00 | Weight: 82 | ${heading}: Fine, says Anna Berg`,
      `Bo Dahl | 12-06T12:00 | Weight: 82 | ${heading}: Fine, says Bo Dahl`,
    ])
  },
)

test('answers that were imported before stay single, whatever has become of their form and the file’s name since', async () => {
  const here = practice()
  const { review, confirm } = importer(here)
  const head = 'Timestamp,Full name,How did you sleep? (1-10),What went well?'
  const rows = ['01', '08', '15'].map((day) => `2026-11-${day} 09:00,Anna Berg,7,Week of day ${day}`)
  // Imports the lines and returns the sentences about answers. They come from the preview, made
  // before confirm ran, so they tell what the import was about to do.
  const bring = async (name: string, ...lines: string[]) => {
    const job = await review(name, lines.join('\n'))
    await confirm(job)
    return job.preview!.intent!.filter((sentence) => sentence.includes('answers'))
  }
  await bring('Review_2026-11-08.csv', head, ...rows.slice(0, 2))
  // Two of the three rows are known from the first file, so one is added. It goes to the form
  // named after that first file, although this one has another name.
  expect(await bring('Review_2026-11-15.csv', head, ...rows)).toEqual([
    'The check-in form "Review_2026-11-08" gets 1 set of answers. 2 sets of answers are already recorded and stay.',
  ])
  const [form] = here.store.list(forms, {})
  // Deleting the form leaves its submissions in the store. The next import has to recognise them
  // without it.
  await here.owner.delete(`/forms/${form!.id}`)
  // One question more, and one worded anew.
  const changed = `${head.replace('went well', 'has gone well')},Any pain?`
  expect(await bring('Review (2).csv', changed, ...rows.map((row) => `${row},no`))).toEqual([
    '3 sets of answers are already recorded and stay.',
  ])
  // With nothing new to record, the import must not make an empty form in place of the deleted
  // one.
  expect(here.store.count(forms, {})).toBe(0)
  // Another form of that day
  await bring(
    'Training.csv',
    'Timestamp,Full name,How was your training?,Any pain?',
    '2026-11-08 09:00,Anna Berg,Fine,no',
  )
  // Three sets from the reviews and one from the training form. The last has the same client and
  // the same time as an earlier set, so those two alone must not make it a duplicate.
  expect(here.store.count(formSubmissions, {})).toBe(4)
})

test('the questions of an imported check-in go on writing to the metrics that the import filled, and no past value comes twice', async () => {
  const here = practice()
  const { review, confirm, values } = importer(here)
  const head = 'Timestamp,Body weight this morning (lb),Energy (1-10),Average steps per day,How do you feel?'
  // The steps are quoted because their comma would otherwise split the cell in two.
  const file = `${head}\n2026-11-08 09:00,180,7,"8,000",Fine`
  await confirm(await review('Anna Berg.csv', file))
  // A snapshot from before the form is touched, to compare with after the links are taken away and
  // set again.
  const past = values(here.anna.id)
  const [form] = here.store.list(forms, {})
  const questions = formQuestions(form!.fields_json)
  // Pairs of metric and unit in the order of the columns. The unit of the heading is kept with the
  // question, so later answers in pounds can be read as pounds; the open question is linked to
  // nothing.
  expect(questions.map(({ metricId, unit }) => [metricId, unit])).toEqual([
    ['sys-weight', 'lb'],
    ['sys-energy', undefined],
    ['sys-steps', 'steps'],
    [undefined, undefined],
  ])
  // A form of an earlier import, whose client lives where noon is the next day
  await here.owner.patch(`/clients/${here.anna.id}`, { timezone: 'Pacific/Auckland' })
  // Without metricId the questions look like those of a form that was never linked.
  const fields = questions.map(({ metricId: _, ...question }) => question)
  await here.owner.patch(`/forms/${form!.id}`, { fields_json: fields })
  // Linking the questions again is the risky step, because past answers could now be written as
  // values a second time. Noon UTC on 8 November is 01:00 on the 9th in Auckland, so a repeated
  // value could land on another day and escape a check by day.
  await here.owner.patch(`/forms/${form!.id}`, { fields_json: questions })
  expect(values(here.anna.id)).toEqual(past)
  // One entry each for weight, energy and steps. The count covers every client and day, so a copy
  // under the next date would show.
  expect(here.store.count(metricEntries, {})).toBe(3)
})

test('the next answers are converted as the past ones were. The result names the questions that no metric can take', async () => {
  const here = practice()
  const { review, confirm, values } = importer(here)
  const head = 'Timestamp,Body weight (st),Energy (1-5),Stress (1-10),Sleep quality,Waist (in),Mood,Left arm (cm),Wins'
  // The scales differ on purpose: 12.5 st are 79.379 kg, 4 on a scale to five is 8 of ten, 3/5 is
  // 6, and 4 on a scale to ten stays 4.
  const row = '2026-11-08 09:00,12.5,4,4,3/5,30,Good,33,Ran'
  const { result } = await confirm(await review('Anna Berg.csv', `${head}\n${row}`))
  expect(result!.structures_created!.checkin!.unlinked).toEqual([
    '"Mood" (as text, not 1-10)',
    '"Left arm" (one side alone)',
  ])
  // The imported submission, without its id and with a later time, plays the client's next answer.
  // Its responses are the same, so the values of both days can be compared.
  const [{ id: _, ...past }] = here.store.list(formSubmissions, {}) as [SubmissionRow]
  recordSubmission(here.store, { ...past, submitted_at: '2026-11-15T09:00:00.000Z' })
  // Keys read "metric day", so the end of the key picks the day and its first word names the
  // metric.
  const of = (day: string) =>
    Object.entries(values()).flatMap(([at, value]) => (at.endsWith(day) ? [[at.split(' ')[0], value]] : []))
  const expected = { 'sys-weight': 79.379, 'sys-energy': 8, 'sys-stress': 4, 'sys-sleep-quality': 6 }
  // The looser match leaves room for other values that the import wrote on this day. The later day
  // is compared exactly, so a value from an unlinked question would fail there.
  expect(Object.fromEntries(of('08'))).toMatchObject({ ...expected, 'sys-waist': 76.2 })
  expect(Object.fromEntries(of('15'))).toEqual({ ...expected, 'sys-waist': 30 })
})

test('the review counts what an import changes, and names what stays as recorded', async () => {
  const here = practice()
  const { review, confirm } = importer(here)
  const { owner, anna } = here
  // Typed in by hand for the second of the two days in the file, so that one imported value meets
  // a recorded one and the other does not.
  const weight = { metric_key: 'sys-weight', recorded_date: '2026-11-02', value: 58.2, source_type: 'manual' }
  await owner.post(`/clients/${anna.id}/metric-entries/upsert`, { entries: [weight] })
  const job = await review('Anna Berg.csv', 'Date,Weight (kg)\n2026-11-01,60\n2026-11-02,65')
  expect(job.preview!.intent).toEqual([
    '1 measured value will be added. 1 value changes nothing: another one of that day stays in force.',
  ])
  const { result } = await confirm(job)
  // Both values are written. The one that meets the manual entry is counted among them and also as
  // behind, since it does not take effect.
  expect(result).toMatchObject({ entries_written: 2, entries_behind: 1 })
  // A metric with two sides keeps its numbers in left_value and right_value and leaves value null.
  // The file brings only the left side, and the recorded day still wins.
  const arms = { ...weight, metric_key: 'sys-arms', value: null, left_value: 33, right_value: 34 }
  await owner.post(`/clients/${anna.id}/metric-entries/upsert`, { entries: [arms] })
  expect((await review('Anna Berg.csv', 'Date,Left arm (cm)\n2026-11-02,31')).preview!.intent).toEqual([
    '1 value changes nothing: another one of that day stays in force.',
  ])

  await owner.patch(`/clients/${anna.id}`, { phone: '+49 171 5550101' })
  // Only reviews and never confirms, so both calls compare with the same recorded number.
  const list = async (phone: string) => (await review('a.csv', `Name,Phone\nAnna Berg,${phone}`)).preview!.intent
  // The leading 0 and the country code +49 are two ways to write one number, so this counts as no
  // change.
  expect(await list('0171 5550101')).toEqual(['Nothing new about 1 client of the list.'])
  expect(await list('0171 5550199')).toEqual([
    'Other than recorded, and left as recorded: phone "0171 5550199" of Anna Berg.',
  ])

  // Only the calories vary, so 370 against 390 is the whole difference between the two files.
  const foods = (kcal: number) => `Food,Calories,Protein,Carbs,Fat\nOwn oats,${kcal},13,59,7`
  await confirm(await review('foods.csv', foods(370)))
  expect((await review('foods.csv', foods(390))).preview!.intent).toEqual([
    'Other than recorded, and left as recorded: the values of Own oats.',
  ])
})

test('notes of days stay off unless the coach calls them a check-in', async () => {
  const { review } = importer(practice())
  const file = 'Date,Notes\n2026-12-06,Knee is sore\n2026-12-13,Knee is fine'
  // The second argument of each review is what the coach says the file contains. Nothing is
  // confirmed, so both reviews start from the same state.
  const actionOf = async (contains: string[]) =>
    (await review('Bo Dahl.csv', file, { contains })).mapping!.sheets[0]!.action
  expect([await actionOf([]), await actionOf(['check-in questionnaire'])]).toEqual(['skip', 'import'])
})

test('sheets of several clients with the same questions are one form, and two answers of a day are two', async () => {
  const here = practice()
  const { review, confirm } = importer(here)
  // Every sheet gets the same headings, which is what lets their answers share one form.
  const sheet = (name: string, ...rows: string[][]) => ({ name, rows: [['Date', 'How was your week?'], ...rows] })
  const job = await review(
    'Practice.xlsx',
    toWorkbook([
      sheet('Anna Berg', ['2026-12-06 19:30', 'Better now'], ['2026-12-06 08:10', 'Hard']),
      sheet('Boris Dahl', ['2026-12-06', 'Good']),
      sheet('Pia Voss', ['2026-12-06', 'Not known yet']),
    ]),
  )
  await confirm(job)
  // Four rows make three sets: the row of the third sheet adds no answers, and the count of
  // clients below shows that it adds no client either.
  expect(job.preview!.intent).toContain('The check-in form "Check-in" with 1 question and 3 sets of answers is made.')
  // The written times decide only the order. 08:10 comes before 19:30, although the sheet has them
  // the other way round, and the two are stored at noon and one minute later.
  expect(answersIn(here).toSorted()).toEqual([
    'Anna Berg | 12-06T12:00 | How was your week?: Hard',
    'Anna Berg | 12-06T12:01 | How was your week?: Better now',
    'Boris Dahl | 12-06T12:00 | How was your week?: Good',
  ])
  expect(here.store.count(clients, {})).toBe(2)
})

// The flag is the coach's choice for the "Comments" column. Under "Date" that column is taken only
// when chosen, under "Timestamp" even when not. "Remarks" stays out as well in the last case.
test.each([
  ['Date,Weight,How was your week?', false, 'Weight: 82 | How was your week?: Fine'],
  ['Date,Weight,How was your week?', true, 'Weight: 82 | How was your week?: Fine | Comments: Not honest'],
  ['Timestamp,Weight,How was your week?', false, 'Weight: 82 | How was your week?: Fine | Comments: Not honest'],
  ['Date,Weight,Remarks', false, 'Weight: 82'],
])(
  'beside "%s" what may be the coach’s own words stays out of a client’s answers unless chosen (%s)',
  async (headings, isChosen, answers) => {
    const here = practice()
    const { review, confirm } = importer(here)
    // The row is the same for all cases, so a difference in the answers can only come from the
    // headings or the choice.
    const file = `${headings},Comments\n2026-12-06,82,Fine,Not honest`
    const job = await review('Anna Berg check-ins.csv', file, { contains: ['check-in questionnaire'] })
    await confirm(job, { ...asShown(job), answers: { structures: { 'text-3-0': isChosen } } })
    expect(answersIn(here)).toEqual([`Anna Berg | 12-06T12:00 | ${answers}`])
  },
)

const EXERCISES = [
  ['Exercise', 'Sets', 'Reps'],
  ['Squat', 3, 8],
]
const MEALS = [
  ['Meal', 'Food', 'Amount'],
  ['Lunch', 'Rice', '100 g'],
]
/**
 * Two tables next to each other with an empty column between them: three cells, a null, three
 * cells. The second starts at index 4, which is where the case below puts its title "Pull".
 */
const beside = EXERCISES.map((row) => [...row, null, ...row])

// A title inside the sheet comes first. Otherwise the more telling of file and sheet name is used,
// without a copy mark such as "(2)". Several plans from one file join both names, so that they
// stay apart; tables titled by weekday, or side by side, are one program.
test.each<[file: string, sheets: Sheets, names: string[]]>([
  ['Beginner.xlsx', [{ name: 'Program', rows: [['Full Body – 3 days'], [], ...EXERCISES] }], ['Full Body – 3 days']],
  ['Meal plan 1800 kcal (2).xlsx', [{ name: 'Plan', rows: MEALS }], ['Meal plan 1800 kcal']],
  ['Program.xlsx', [{ name: 'Sheet1', rows: EXERCISES }], ['Sheet1']],
  ['Anna.xlsx', [{ name: 'Summer cut', rows: EXERCISES }], ['Summer cut']],
  [
    'Anna.xlsx',
    [
      { name: 'Workout', rows: EXERCISES },
      { name: 'Program', rows: EXERCISES },
      { name: 'Meal plan', rows: MEALS },
    ],
    ['Anna · Workout', 'Anna · Program', 'Anna · Meal plan'],
  ],
  [
    'Anna programme.xlsx',
    [
      { name: 'Programme', rows: [['Monday – Lower'], ...EXERCISES, [], ['Thursday – Upper'], ...EXERCISES] },
      { name: 'Meals', rows: MEALS },
    ],
    ['Anna programme', 'Anna programme · Meals'],
  ],
  ['Spring.xlsx', [{ name: 'Program', rows: [['Push', null, null, null, 'Pull'], ...beside] }], ['Spring']],
])('what is made from "%s" has a name that tells it from others', async (file, sheets, names) => {
  const { review, confirm } = importer(practice())
  const { result } = await confirm(await review(file, toWorkbook(sheets)))
  // Programs are listed before nutrition plans, so the expected names follow that order and not
  // strictly that of the sheets.
  expect([...result!.programs_created!, ...result!.nutrition_plans_created!].map(({ name }) => name)).toEqual(names)
})

/**
 * Shared by the cases whose questions must come out word for word. The third case has its own
 * list, because there "(hours)" is cut from the label.
 */
const ASKED = ['How did you sleep?', 'What went well?']

test.each([
  ['below each other', 'Question,Type\nHow did you sleep?,Scale\nWhat went well?,Text', ASKED],
  ['as the headings of an empty sheet', 'Date,How did you sleep?,What went well?', ASKED],
  [
    'without a question mark',
    'Question,Type\nAverage sleep per night (hours),Number\nWins this week,Text',
    ['Average sleep per night', 'Wins this week'],
  ],
])('questions that nobody has answered, %s, become a form', async (_, file, asked) => {
  const here = practice()
  const { review, confirm } = importer(here)
  await confirm(await review('Weekly check-in.csv', file))
  // The newest form of this practice is the one just made.
  const [form] = here.store.list(forms, { org_id: here.orgId }, { order: '-created_at' })
  const labels = formQuestions(form!.fields_json).map(({ label }) => label)
  expect([form!.name, ...labels]).toEqual(['Weekly check-in', ...asked])
})

test.each([
  [
    'week by week, and not as one week of all its workouts',
    'Workout,Exercise,Week 1,Week 2\nPush,Bench press,3x8,4x8\nPull,Row,3x8,4x8',
    ['2026-12-07', '2026-12-10', '2026-12-14', '2026-12-17'],
  ],
  [
    'on the weekdays that its titles name',
    'Exercise,Sets,Reps\nTuesday – Lower,,\nSquat,3,8\nFri / Sun – Upper,,\nRow,3,8',
    ['2026-12-08', '2026-12-11', '2026-12-13', '2026-12-15'],
  ],
  [
    'on the weekdays of a column, where one that comes again is of the next week',
    'Day,Workout,Exercise,Sets,Reps\nTue,Lower,Squat,3,8\nSat,Upper,Row,3,8\nTue,Lower,Squat,4,8\nSat,Upper,Row,4,8',
    ['2026-12-08', '2026-12-12', '2026-12-15', '2026-12-19'],
  ],
])('a program is given %s', async (_, file, days) => {
  const here = practice()
  // 7 December 2026 is a Monday. The clock is set before the review, and all expected dates count
  // from this day.
  here.server.now = () => new Date('2026-12-07T09:00:00Z')
  const { review, confirm } = importer(here)
  const job = await review('Push pull.csv', file, { client_name: here.anna.full_name })
  const mapping = asShown(job)
  // Assigning every sheet gives the program to the client named in the review, which is what
  // creates dated sessions.
  await confirm(job, { ...mapping, sheets: mapping.sheets.map((sheet) => ({ ...sheet, disposition: 'assign' })) })
  const sessions = here.store.list(clientSessions, { client_id: here.anna.id }, { order: 'scheduled_date' })
  // Four sessions reach into the second week. In the case with titles, Tuesday, Friday and Sunday
  // are the 8th, 11th and 13th, so the fourth session is Tuesday the 15th.
  expect(sessions.slice(0, 4).map((session) => session.scheduled_date)).toEqual(days)
})

// Only names that tell neither a weekday nor a week make a cycle, with one day for each workout.
// For the others the cycle has to be an empty list.
test.each([
  ['Upper,Lower', 2],
  ['Monday,Thursday', 0],
  ['Week 1,Week 2 (deload)', 0],
])('a review calls a program of "%s" a cycle of %i days', async (days, length) => {
  const here = practice()
  const [first, second] = days.split(',')
  const file = `Day,Exercise,Sets,Reps\n${first},Squat,3,8\n${second},Row,3,8`
  const job = await importer(here).review('Studio.csv', file)
  expect(job.preview!.programs![0]!.cycle).toHaveLength(length)
})

// In the second case a week needs most of its days. Week 1 mentions a deload three times, but "No
// deload yet" and "Deload if tired" announce none, which leaves one day of three. Week 2 has two
// of three.
test.each([
  ['is called so', 'Week,Exercise,Sets,Reps\nWeek 1,Squat,4,8\nWeek 2 (Deload),Squat,2,6\nWeek 3,Squat,4,6'],
  [
    'has it in the notes of most of its days',
    'Week,Day,Exercise,Sets,Reps,Load,Notes\n1,Mon,Squat,4,8,100 kg,No deload yet\n1,Wed,Row,4,8,,Deload if tired\n1,Fri,Press,4,8,,Deload\n' +
      '2,Mon,Squat,2,6,80 kg,Deload week: go light\n2,Wed,Row,3,8,,\n2,Fri,Press,2,6,,Deload',
  ],
])('a week is a deload for whoever gets the program when it %s', async (_, file) => {
  const here = practice()
  const { review, confirm } = importer(here)
  const job = await review('Spring.csv', file, { client_name: here.anna.full_name })
  const mapping = asShown(job)
  await confirm(job, { ...mapping, sheets: mapping.sheets.map((sheet) => ({ ...sheet, disposition: 'assign' })) })
  const plan = here.store.first(clientPlans, { client_id: here.anna.id, is_main: true })!
  // Read from the plan that the client got, not from the imported program, so the mark has to
  // survive the assignment. The list must hold this one stretch and no other.
  expect(fatigueWeeks(here.store, planAsOwner(here.store, plan))).toMatchObject([{ type: 'deload', weeks: [2] }])
})

test('a program for the library stands on the weekdays or in the weeks that its workouts name, and one that names none on no day yet', async () => {
  const here = practice()
  const { review, confirm } = importer(here)
  // Three imports into one practice under the same file name. Each must still make a program of
  // its own, because the check below expects three schedules in order of creation.
  for (const [first, second] of [
    ['Monday', 'Thursday'],
    ['Week 1', 'Week 2 (deload)'],
    ['Upper', 'Lower'],
  ]) {
    const job = await review('Studio.csv', `Day,Exercise,Sets,Reps\n${first},Squat,3,8\n${second},Row,3,8`)
    await confirm(job, asShown(job))
  }
  const days = here.store
    .list(programs, { org_id: here.orgId }, { order: 'created_at' })
    .map(({ schedule_json }) =>
      (schedule_json ?? []).map((entry) => `${entry.week_index}:${entry.day_index}`).join(' '),
    )
  // Each entry reads week:day, with Monday as day 0 and Thursday as 3. Weekdays repeat over four
  // weeks, named weeks take the first day of their own week, and a program without a schedule
  // gives an empty string.
  expect(days).toEqual(['1:0 1:3 2:0 2:3 3:0 3:3 4:0 4:3', '1:0 2:0', ''])
})

// One disposition for each sheet, in order. In the first case all three weeks stay one program
// that follows its first sheet. In the second the deload week is split off with its own choice,
// and the first two remain together.
test.each([
  [['assign', 'template', 'template'], ['Spring, 3 workouts: assign']],
  [
    ['archive', 'template', 'assign'],
    ['Spring, 2 workouts: archive', 'Week 3 (deload), 1 workouts: assign'],
  ],
] as const)('weeks in sheets of their own, to %j, are given as %j', async (dispositions, given) => {
  const here = practice()
  const { review, confirm } = importer(here)
  // The exercises are identical, so only the names of the sheets tell that these are weeks of one
  // program.
  const sheets = ['Week 1', 'Week 2', 'Week 3 (deload)'].map((name) => ({ name, rows: EXERCISES }))
  const job = await review('Spring.xlsx', toWorkbook(sheets), { client_name: here.anna.full_name })
  const mapping = asShown(job)
  const chosen = mapping.sheets.map((sheet, at) => ({ ...sheet, disposition: dispositions[at]! }))
  const { result } = await confirm(job, { ...mapping, sheets: chosen })
  const made = result!.programs_created!
  expect(made.map(({ name, workouts, disposition }) => `${name}, ${workouts} workouts: ${disposition}`)).toEqual(given)
})

test('an imported time, distance or number of calories is no number of repetitions', async () => {
  const here = practice()
  const { review, confirm } = importer(here)
  const countedIn = async (table: string) => {
    await confirm(await review('plan.csv', table))
    // Takes the newest workout alone, so that one practice can serve several imports in a row.
    const [{ content_json }] = here.store.list(workouts, {}, { order: '-created_at' }) as [WorkoutRow]
    return contentRows(content_json).map(({ row }) => `${row.metric1Type} ${row.metric1Value}`)
  }
  // The cells share the "Reps" column, and what is written in each decides its type. "1:30" is
  // read as minutes and seconds and comes out as 90 sec.
  const reps = ['8', '45s', '1:30', '5k', '0.5 mi', '50 yd', '15 cal']
  expect(await countedIn(`Exercise,Sets,Reps\n${reps.map((one) => `Squat,3,${one}`).join('\n')}`)).toEqual([
    'reps 8',
    'time 45 sec',
    'time 90 sec',
    'distance 5k',
    'distance 0.5 mi',
    'distance 50 yd',
    'calories 15 cal',
  ])
  // With a column for each, the filled cell decides row by row: the plank has no repetitions, so
  // its 45 counts as time.
  expect(await countedIn('Exercise,Sets,Reps,Time\nSquat,3,8,\nPlank,3,,45')).toEqual(['reps 8', 'time 45'])
  // The bare numbers take their unit from the heading, so 40 below "Distance (m)" is 40 m.
  expect(await countedIn('Exercise,Sets,Distance (m)\nCarry,3,40\nSled,2,20')).toEqual([
    'distance 40 m',
    'distance 20 m',
  ])
})
