/*
 * Runs imports through review and confirm on a practice store and compares what comes out with
 * exact sentences or plan lines. The tests on intent hand the review a finished mapping, so they
 * check what the coach is told. Those on days, options and naming columns go through plansFrom,
 * which lets the sheets be read without one and looks at what the store holds after confirm. The
 * start for going on is asked of startToGoOn directly, under a fixed clock.
 */
import { expect, onTestFinished, test, vi } from 'vitest'
import { clientLocalDate } from '@/lib/base/clientDates'
import { shiftIsoDate } from '@/lib/base/dates'
import { planDay } from '@/lib/client-training/planLabels'
import { toWorkbook } from '../../seed/imports'
import { practice } from '../../testing'
import { importer } from '../../testing/imports'
import { type ClientPlanRow, clientPlans } from '../client-training/records'
import { nutritionPlans } from '../nutrition'
import { programs } from '../program/records'
import { startToGoOn } from './formerProgram'

type Sheets = Parameters<typeof toWorkbook>[0]

/**
 * An empty cell becomes null, so "MONDAY,," is a row with one filled cell of three. A cell can't
 * hold a comma of its own here.
 */
const rowsOf = (text: string) => text.split('\n').map((line) => line.split(',').map((cell) => cell || null))
const HEAD = 'Meal,Food,Amount'

/** Imports sheets as they are proposed, and says which plans are in the library then. */
async function plansFrom(sheets: Record<string, string>) {
  const here = practice()
  const { review, confirm } = importer(here)
  const made: Sheets = Object.entries(sheets).map(([name, text]) => ({ name, rows: rowsOf(text) }))
  // The name of the file counts: where the sheets are named after days, they make one plan, and it
  // is called "Summer".
  const job = await review('Summer.xlsx', toWorkbook(made))
  await confirm(job)
  // One line for each day, not for each plan: a plan with two days gives two lines, and one
  // without days gives none.
  const plans = here.store.list(nutritionPlans, { org_id: here.orgId }).flatMap(({ name, content_json }) =>
    (content_json?.days ?? []).map((day) => {
      const meals = day.meals.map((meal) => {
        // Foods eaten together are joined by " + ", options to choose from by " or ".
        const options = meal.options.map(({ ingredients }) => ingredients.map(({ foodName }) => foodName).join(' + '))
        return `${meal.name} ${options.join(' or ')}`
      })
      return `${name} | ${day.name}: ${meals.join(', ')}`
    }),
  )
  return { here, plans, warnings: job.mapping!.sheets.flatMap(({ warnings = [] }) => warnings) }
}

const MONDAY = 'Breakfast,Zoats,60 g\nLunch,Zrice,90 g'
const TUESDAY = 'Breakfast,Zeggs,120 g\nLunch,Zpasta,100 g'
const both = (plan: string, first: string, second: string) => [
  `${plan} | ${first}: Breakfast Zoats, Lunch Zrice`,
  `${plan} | ${second}: Breakfast Zeggs, Lunch Zpasta`,
]

test('what the notes call the current plan is proposed as that, and of two only the last is said to become it', async () => {
  const { review } = importer(practice())
  // All three sheets have the same rows, so only their names and dispositions can make the
  // sentences differ.
  const rows = [
    ['Meal', 'Food', 'Amount'],
    ['Lunch', 'Rice', '100 g'],
  ]
  const file = toWorkbook(['Cut', 'Build', 'Old'].map((name) => ({ name, rows })))
  // The index is the place in the file: "Cut" 0, "Build" 1, "Old" 2.
  const told = (['assign', 'assign', 'archive'] as const).map((disposition, sheet_index) => ({
    sheet_index,
    disposition,
    columns: [],
  }))
  const about = { client_name: 'Anna Berg' }
  const { preview } = await review('Plans.xlsx', file, about, { summary: '', sheets: told })
  // "Cut" and "Build" are both assigned, but only one plan can be the current one, and the last
  // one wins.
  expect(preview!.intent).toEqual([
    'The plan "Cut" is kept beside the current one of Anna Berg.',
    'The plan "Build" becomes the current one of Anna Berg.',
    'The plan "Old" is kept as an old one of Anna Berg.',
  ])
})

test('a program that takes the place of a running one is said to start today, whatever is done of that', async () => {
  const here = practice()
  const { review, confirm } = importer(here)
  const file = toWorkbook([{ name: 'Block', rows: rowsOf('Exercise,Sets,Reps\nSquat,3,5') }])
  const told = { summary: '', sheets: [{ sheet_index: 0, disposition: 'assign' as const, columns: [] }] }
  const again = () => review('Block.xlsx', file, { client_name: 'Anna Berg' }, told)
  // Only this confirm gives the client a running program. The later calls of again stop at the
  // review, so they all meet that one.
  await confirm(await again())
  const starts = 'The program "Block" becomes the current one of Anna Berg. It starts today with week 1.'
  const ends = 'Their program "Block" ends yesterday: the new one takes its place.'
  const replaces = [starts, `${ends} What is done of the old one doesn't count in it.`]
  // The old program began today as well, so there is no week to go on in and no third sentence.
  expect((await again()).preview!.intent).toEqual(replaces)

  // Corrected in its second week, it can go on there.
  const { id } = here.store.first(clientPlans, { client_id: here.anna.id })!
  // Counted from today in the client's own timezone. Seven days back makes today the first day of
  // week 2.
  const start_date = shiftIsoDate(clientLocalDate(here.anna.timezone), -7)
  await here.owner.post(`/client-plans/${id}/change-start`, { start_date })
  expect((await again()).preview!.intent).toEqual([...replaces, expect.stringContaining(planDay(start_date))])
})

test('it goes on with the start of the one before, or as many whole weeks ago, where a week of the client begins between', () => {
  // Sunday 23 March in Auckland.
  vi.useFakeTimers({ now: new Date('2025-03-22T20:00:00Z'), toFake: ['Date'] })
  // The clock is put back even if the test fails, so later tests get the real date.
  onTestFinished(() => void vi.useRealTimers())
  const { store, anna } = practice()
  // The row has a start date and nothing else; the cast hides that from the types.
  const former = [{ start_date: '2025-03-03' }] as ClientPlanRow[]
  const from = (check_in_day: string) =>
    startToGoOn(store, { ...anna, week_display: 'checkin_to_checkin', check_in_day }, former)
  // 3 March is 20 days before the 23rd, which is two whole weeks and six days. Where that start
  // can't stay, the start is 14 days before the 23rd: 9 March.
  expect(['Monday', 'Sunday', 'Thursday'].map(from)).toEqual(['2025-03-03', '2025-03-09', '2025-03-09'])
})

// Each case has a title, the sheets by name and the lines expected. Most hold the same two days in
// another layout, so they share the lines of both.
test.each<[string, Record<string, string>, string[]]>([
  ['alone in a row', { Cut: `${HEAD}\nMONDAY,,\n${MONDAY}\nTUESDAY,,\n${TUESDAY}` }, both('Cut', 'MONDAY', 'TUESDAY')],
  [
    'above a table of their own',
    { Cut: `TRAINING DAY\n${HEAD}\n${MONDAY}\n,,\nREST DAY\n${HEAD}\n${TUESDAY}` },
    both('Cut', 'TRAINING DAY', 'REST DAY'),
  ],
  [
    'above tables beside each other',
    {
      Cut: `TRAINING DAY,,,REST DAY\n${HEAD},${HEAD}\nBreakfast,Zoats,60 g,Breakfast,Zeggs,120 g\nLunch,Zrice,90 g,Lunch,Zpasta,100 g`,
    },
    both('Cut', 'TRAINING DAY', 'REST DAY'),
  ],
  [
    'as names of sheets',
    { Monday: `${HEAD}\n${MONDAY}`, Tuesday: `${HEAD}\n${TUESDAY}` },
    both('Summer', 'Monday', 'Tuesday'),
  ],
  [
    'above foods that are written as texts',
    { Cut: 'Meal,Monday,Tuesday\nBreakfast,60 g zoats,2 zeggs\nLunch,90 g zrice,Zpasta' },
    ['Cut | Monday: Breakfast zoats, Lunch zrice', 'Cut | Tuesday: Breakfast zeggs, Lunch Zpasta'],
  ],
  [
    'beside the meals of each',
    { Cut: 'Day,Breakfast,Lunch\nMonday,60 g zoats,90 g zrice\nTuesday,2 zeggs,Zpasta' },
    ['Cut | Monday: Breakfast zoats, Lunch zrice', 'Cut | Tuesday: Breakfast zeggs, Lunch Zpasta'],
  ],
  ['nowhere, but the meals come again', { Cut: `${HEAD}\n${MONDAY}\n${TUESDAY}` }, both('Cut', 'Day 1', 'Day 2')],
])('the days of a nutrition plan may stand %s', async (_, sheets, expected) => {
  expect((await plansFrom(sheets)).plans).toEqual(expected)
})

test('what may be eaten in place of something else is an option, and a fourth one is named', async () => {
  // An option may be marked in the column of meals, before the food or by a number. "Lunch
  // alternative" comes after the dinner and still belongs to the lunch.
  const rows = [
    'Breakfast,Zoats,60 g',
    'OR,Zeggs,120 g',
    ',or Zpasta,90 g',
    'or,Zbread,80 g',
    'Lunch (option 1),Zrice,90 g',
    'Lunch (option 2),Zbeans,90 g',
    'Dinner,Zfish,90 g',
    'Lunch alternative,Zmilk,200 g',
    'Drink enough water.,,',
  ]
  const { plans, warnings } = await plansFrom({ Cut: [HEAD, ...rows].join('\n') })
  expect(plans).toEqual([
    'Cut | Day 1: Breakfast Zoats or Zeggs or Zpasta, Lunch Zrice or Zbeans or Zmilk, Dinner Zfish',
  ])
  // Breakfast has four options and three are kept. The second dot is that of the note itself,
  // which is quoted as it stands.
  expect(warnings).toEqual(['Not taken over: option 4 of Breakfast (Zbread), Drink enough water..'])
})

test('each plan and program that a column names is one of its own', async () => {
  const { here, plans } = await plansFrom({
    Export: `Plan,${HEAD}\nCut,Breakfast,Zoats,60 g\nBulk,Breakfast,Zeggs,120 g`,
    Training: 'program_name,day,exercise_name,sets,reps\nLean,1,Squat,3,8\nLean,2,Row,3,8\nGlutes,1,Hip thrust,3,8',
  })
  expect(plans).toEqual(['Cut | Day 1: Breakfast Zoats', 'Bulk | Day 1: Breakfast Zeggs'])
  const names = here.store.list(programs, { org_id: here.orgId }).map(({ name }) => name)
  // Sorted first, so the order in which the store lists them doesn't matter.
  expect(names.toSorted()).toEqual(['Glutes', 'Lean'])
})

test('foods wait for the coach when nobody knows which figure is their carbs', async () => {
  const { review } = importer(practice())
  // Only the heading of the fourth column changes between the calls.
  const sheetOf = async (carbs: string) =>
    (await review('foods.csv', `Food,kcal,Protein,${carbs},Fat\nZoats,372,13,59,7`)).mapping!.sheets[0]
  expect(await sheetOf('KH')).toMatchObject({ action: 'import', warnings: [] })
  // One heading that isn't understood holds back the whole sheet, not just its column.
  expect(await sheetOf('Glyc')).toMatchObject({ action: 'skip', skip_reason: expect.stringContaining('what Glyc is') })
})
