import { utils, write } from '@e965/xlsx'
import { expect, test } from 'vitest'
import { writeAnswer } from '@/lib/import/jobs/answers'
import { toWorkbook } from '../../seed/imports'
import { practice } from '../../testing'
import { asShown, importer } from '../../testing/imports'
import { type Amount, foodsIn, readAmount } from './analysis/amounts'
import { dayInTitle, orderOfDates, readDay, readMonthDay } from './analysis/dates'
import { readTable } from './analysis/tables'

/** A workbook whose cells show more than they hold. */
function formatted(rows: unknown[][], formats: Record<string, string>, date1904 = false): Uint8Array {
  const sheet = utils.aoa_to_sheet(rows)
  for (const [cell, format] of Object.entries(formats)) sheet[cell].z = format
  const book = utils.book_new()
  utils.book_append_sheet(book, sheet, 'Log')
  book.Workbook = { WBProps: { date1904 } }
  return new Uint8Array(write(book, { type: 'array', bookType: 'xlsx' }))
}

const day = (rows: string) => `Date,${rows.replaceAll('\n', '\n2026-11-03,')}`

test.each<[title: string, file: string | Uint8Array, stored: Record<string, number>]>([
  [
    'a device beside the food',
    day('Total Calories,Active Calories,Steps\n2710,612,9000'),
    { 'active-calories': 612, steps: 9000 },
  ],
  ['shares of the food', day('Calories,Protein %,Carbs %,Fat %\n1950,30,45,25'), { calories: 1950 }],
  ['the fat of a scale', day('Weight,BMI,Fat,Visceral Fat\n82,25.4,21.4,9'), { weight: 82, bmi: 25.4, bodyfat: 21.4 }],
  [
    'other words first, and an average pulse',
    day('Calories Active,Avg HR,Steps\n412,74,9000'),
    { 'active-calories': 412, steps: 9000 },
  ],
  ['times of day', day('Bedtime,Wake time\n11pm,2026-11-03 07:02'), { 'sleep-bedtime': 1380, 'sleep-waketime': 422 }],
  ['protein for each kilogram', day('Protein/kg,Protein\n1.8,120'), { protein: 120 }],
  ['stars and points', day('Mood,Energy\n★★★★☆,3/5'), { mood: 8, energy: 6 }],
  [
    'long headings that ask nothing',
    day('Weight,Lean mass of right arm,Lean mass of left arm\n82,3.9,3.8'),
    { weight: 82 },
  ],
  ['parts of the night', day('Deep sleep,Total sleep,Sleep score\n1:24,7:18,82'), { sleep: 7.3 }],
  [
    'goals above a group',
    ',Target,,Actual,\nDate,Steps,Protein,Steps,Protein\n2026-11-03,10000,150,8500,140',
    { steps: 8500, protein: 140 },
  ],
  [
    'miles, ounces and stones',
    day('Distance (miles),Water (oz),Weight in stone\n3,64,12.5'),
    { distance: 4.828, water: 1.893, weight: 79.379 },
  ],
  ['glasses', day('Water (glasses),Weight\n8,82'), { weight: 82 }],
  [
    'inches, a share and thousands that only the values tell',
    day('Neck,Body fat,Steps\n15,0.214,8.5k'),
    { neck: 38.1, bodyfat: 21.4, steps: 8500 },
  ],
  [
    'kilograms beside American dates',
    'Date,Weight,Waist\n10/25/2026,82,91\n11/03/2026,81.6,90',
    { weight: 81.6, waist: 90 },
  ],
  ['a decimal comma before three digits', 'Date;Distance (km)\n2026-11-03;5,012', { distance: 5.012 }],
  ['out of five, and in per cent', day('Mood (1-5),Hunger %\n4,40'), { mood: 8, hunger: 4 }],
  ['the first of two weighings, newest first', 'Date,Weight\n2026-11-03 20:10,83\n2026-11-03 07:05,82', { weight: 82 }],
  ['a slip of the pen', 'Date,Weight\n2026-11-01,28.9\n2026-11-02,82\n2026-11-03,82.1', { weight: 82.1 }],
  [
    'a unit in the format',
    formatted(
      [
        ['Date', 'Weight'],
        ['2026-11-03', 181.2],
      ],
      { B2: '0.0" lb"' },
    ),
    { weight: 82.191 },
  ],
  [
    'a unit in the heading, and another one in a copied format',
    formatted(
      [
        ['Date', 'Weight (lbs)'],
        ['2026-11-03', 181.2],
      ],
      { B2: '0.0" kg"' },
    ),
    { weight: 82.191 },
  ],
  [
    'days from 1904',
    formatted(
      [
        ['Date', 'Weight'],
        [44867, 82],
      ],
      { A2: 'yyyy-mm-dd' },
      true,
    ),
    { weight: 82 },
  ],
  ['trainings', day('Client,Session,Weight,Reps\nAnna Berg,Squat,60,8'), {}],
  ['payments', day('Client,Invoice,Amount\nAnna Berg,A-1,240'), {}],
])('%s: what is sure is stored without a question', async (_, file, stored) => {
  const here = practice()
  const { review, confirm, values } = importer(here)
  const job = await review(typeof file === 'string' ? 'log.csv' : 'log.xlsx', file, { client_name: 'Anna Berg' })
  expect(job.preview!.questions!.filter(({ visible }) => visible)).toEqual([])
  if (job.mapping!.sheets[0]!.action === 'import') await confirm(job)
  const onDay = Object.entries(values()).filter(([place]) => place.endsWith('2026-11-03'))
  expect(Object.fromEntries(onDay.map(([place, value]) => [place.slice(4, -11), value]))).toEqual(stored)
})

test.each<[title: string, file: string, asked: string, answer: string, answered: number]>([
  ['pounds or a heavy client', day('Weight\n118.4'), 'Which unit is "Weight" in?', 'lb', 53.705],
  ['a share of the body or its mass', day('Muscle\n38.4'), 'Which unit is "Muscle" in?', 'kg', 38.4],
  ['kilojoules or a feast', day('Calories\n8700'), 'Which unit is "Calories" in?', 'kj', 2079.35],
  ['minutes, hours or sessions', day('Cardio\n3'), 'Which unit is "Cardio" in?', 'h', 180],
  ['the best of a rating', day('Mood\n4'), 'What is the highest rating in "Mood"?', '/5', 8],
])('%s: the coach is asked, and nothing is stored before', async (_, file, asked, answer, answered) => {
  const here = practice()
  const { review, confirm, values } = importer(here)
  const untouched = await review('log.csv', file, { client_name: 'Anna Berg' })
  const [question] = untouched.preview!.questions!.filter(({ visible }) => visible)
  expect(question).toMatchObject({ title: asked, default: 'none' })
  await confirm(untouched)
  expect(values()).toEqual({})
  const job = await review('log.csv', file, { client_name: 'Anna Berg' })
  await confirm(job, { ...asShown(job), answers: writeAnswer({}, question!.answer_key!, answer) })
  expect(Object.values(values())).toEqual([answered])
})

test('what the question for a unit shows as chosen holds for every sheet', async () => {
  const { review } = importer(practice())
  const sheet = (name: string, weights: number[]) => ({
    name,
    rows: [['Date', 'Weight'], ...weights.map((weight, at) => [`2026-01-1${at}`, weight])],
  })
  const { mapping, preview } = await review(
    'all.xlsx',
    toWorkbook([sheet('Anna Berg', [70, 70.2]), sheet('Tom Hale', [202, 201]), sheet('Mia Roth', [138, 137])]),
  )
  const [question] = preview!.questions!.filter(({ id }) => id === 'units.kg')
  const units = mapping!.sheets.map(({ columns }) => columns![1]!.unit)
  expect([question!.default, ...units]).toEqual(['lb', 'kg', 'lb', 'lb'])
})

test('a column that the coach has mapped is asked about its unit as one of that name', async () => {
  const here = practice()
  const { review } = importer(here)
  const job = await review('log.csv', 'Date,Morning scale\n14/12/2026,140', {
    client_name: 'Anna Berg',
  })
  const mapping = asShown(job)
  const [sheet] = mapping.sheets
  Object.assign(sheet!, { action: 'import' })
  Object.assign(sheet!.columns![1]!, { target: 'sys-weight', new_metric: null, unit: null })
  const { questions } = (await here.owner.post(`/imports/${job.id}/preview`, { mapping })).data
  expect(questions).toContainEqual(expect.objectContaining({ id: 'units.kg', default: 'none' }))
})

test.each([{ value: 58.9 }, { value: 129.9, unit: 'lb' }])(
  'the last value on record says which unit a client’s weights are in, for the whole file: %o',
  async (recorded) => {
    const here = practice()
    const { review, confirm, values } = importer(here)
    const entry = { metric_key: 'sys-weight', recorded_date: '2026-10-01', source_type: 'manual', ...recorded }
    await here.owner.post(`/clients/${here.anna.id}/metric-entries/upsert`, { entries: [entry] })
    const job = await review('log.csv', 'Date,Name,Weight\n2026-11-03,Anna Berg,128.4\n2026-11-03,Boris Dahl,198.2')
    expect(job.preview!.questions!.filter(({ visible }) => visible)).toEqual([])
    await confirm(job)
    expect(values(here.boris.id)).toEqual({ 'sys-weight 2026-11-03': 89.902 })
  },
)

test.each([
  ['American weeks', '10/05/2026,10/12/2026,11/02/2026,11/09/2026', ['mdy']],
  ['nothing in the future', '12/11/2026', ['dmy']],
  ['weekdays', 'Mon 1/12/2026,Mon 2/9/2026', ['mdy']],
  ['years first', '26.10.07,26.10.14,26.10.21', ['ymd', 'dmy']],
  ['years first, also where each may be one of another year', '26-10-24,26-10-25,26-10-26,26-10-27', ['ymd']],
  ['years first, on one day', '26-11-04', ['ymd', 'dmy']],
  ['days that can be read both ways', '01/02/2026,02/02/2026,03/02/2026', ['dmy', 'mdy']],
  ['points between them', '03.02.1990,04.05.1985', ['dmy']],
  ['no order, and none that is better', '13/10/2026,01/02/2026,10/12/2025', ['dmy']],
])('dates are read in the order that makes sense: %s', (_, days, orders) => {
  const { order, others } = orderOfDates([days.split(',')], '2026-11-20')!
  expect([order, ...others]).toEqual(orders)
})

test.each([
  ['with its year first is nobody’s birthday', 'Name,Date,Weight\nAnna Berg,27-01-04,70\nBoris Dahl,27-01-04,90'],
  ['without a year may stand beside its weekday', 'Day,Date,Weight\nSat,2/1,70\nSun,3/1,70'],
])('a day of measurements %s', (_, file) => {
  const table = readTable({ name: 'Weights', rows: file.split('\n').map((row) => row.split(',')) })
  expect(table!.roles).toMatchObject({ date: 1 })
})

test.each([
  ['2026-11-07', 'Week 1 (7 Nov 2026)', 'Wk 1 - 7/11/2026', '1. Wiegen 07.11.2026', '#1 7-Nov-26', '1st: 7 Nov 2026'],
  [
    '2026-11-07',
    '8:15 am, 7 Nov 2026',
    '08:15 7/11/2026',
    'Sat 7 Nov 2026, 8:15',
    'Day 1 (Nov 7, 2026)',
    '7.11.26 visit 3',
  ],
  ['1998-01-05', '5/1/98', '5 Jan 1998'],
  ['2026-11-14', '#3 Nov 14, 2026', '14 Nov 2026, 80kg', '14.11.26 80kg'],
  [null, '1-7 Nov 2026', '1/11 - 7/11/2026', 'Nov 1 - 7, 2026', 'vom 1. bis 7. Nov 2026', 'Week 9 - 15 Nov 2026'],
  [null, 'Week 1 Nov 2026', 'Check 2 Nov 14', 'Goal (1/12/2026)', 'Next visit: 1/12/2026', 'from 1 to 10', '82.4 / 21'],
])('the day is %s in each of these texts', (day, ...texts) => {
  expect(texts.map((text) => readDay(text, 'dmy'))).toEqual(texts.map(() => day))
})

test.each([
  ['11-07', 'Weigh-in 1 (7 Nov)', 'Check 2: Nov 7', 'Block 2 W1 7 Nov', 'Day 1 07/11', '7.11.'],
  [null, 'Mood (1-5)', '21.4 %', '-3.7', 'Mar-26', '7 Nov - 14 Nov', '7/11 - 14/11', 'bb1-12'],
])('the year of %s is left open in each of these texts', (day, ...texts) => {
  expect(texts.map((text) => readMonthDay(text, 'dmy'))).toEqual(texts.map(() => day))
})

test('a title says the day of its table where it speaks of measuring, or of nothing else', () => {
  const said = ['7 Nov 2026', 'Week 1 (7.11.26)', '07.11.', 'Squad testing 14 Nov 2026']
  const others = ['Group started 7 Nov 2026', 'Equipment 1 Jan 2026', 'Next weigh-in: 4 Jan 2027', 'Team 7.5', '1-12']
  expect(said.map(dayInTitle)).toEqual(['7 nov 2026', '7.11.26', '07.11', '14 nov 2026'])
  expect(others.flatMap((title) => dayInTitle(title) ?? [])).toEqual([])
})

test('an own table of foods with the values of a serving is kept for 100 g, or asked about', async () => {
  const here = practice()
  const { review, confirm } = importer(here)
  const head = 'Food,Serving size (g),Calories,Protein,Carbs,Fat'
  const about = { contains: ['my own food table'] }
  const sure = await review('foods.csv', `${head}\nOwn oats,50,190,6.5,33,3.5\nOwn oil,15,135,0,0,15`, about)
  await confirm(sure)
  const soup = `${head}\nOwn soup,250,120,5,14,4`
  // "12" prawns weigh more than 12 g, and "Weight" is one of the foods.
  const prawns = `${head.replace(' (g)', '')}\nOwn soup,250 g,120,5,14,4\nOwn prawns,12,84,18,0,1`
  for (const file of [soup, prawns, soup.replace('Serving size (g)', 'Weight')]) {
    const open = await review('foods.csv', file, about)
    expect(open.preview!.questions).toContainEqual(expect.objectContaining({ id: 'food_amount', default: 'none' }))
  }
  const { foods } = (await here.owner.get(`/food-library?org_id=${here.orgId}`)).data
  const own = foods.filter(({ name }: { name: string }) => name.startsWith('Own'))
  expect(
    own.map((food: { nutrients_per_gram_json: { caloriesPerG: number } }) => food.nutrients_per_gram_json.caloriesPerG),
  ).toEqual([3.8, 9])
})

test('an amount with the names of foods may be what their values are for, which is asked', async () => {
  const here = practice()
  const { review, confirm } = importer(here)
  const rows = ['Own oats (40g),150', '50 g own rice,175', 'Own egg (1 large),72', 'Own bread 100g,250']
  const file = ['Food,Calories', ...rows].map((row, at) => `${row},${at ? '5,10,1' : 'Protein,Carbs,Fat'}`).join('\n')
  const job = await review('foods.csv', file, { contains: ['my own food table'] })
  expect(job.preview!.intent).toEqual(['4 foods are left out: nobody has said what the values are for.'])
  await confirm(job, { ...asShown(job), answers: { food_amount: 'serving' } })
  const { foods } = (await here.owner.get(`/food-library?org_id=${here.orgId}&search=own`)).data
  type Food = { name: string; nutrients_per_gram_json: { caloriesPerG: number } }
  expect(foods.map((food: Food) => `${food.name} ${food.nutrients_per_gram_json.caloriesPerG}`).toSorted()).toEqual([
    'Own bread 2.5',
    'Own oats 3.75',
    'own rice 3.5',
  ])
})

test('fibre is no carbohydrate, also where an American label counts it as one', async () => {
  const here = practice()
  const { review, confirm } = importer(here)
  const rows = 'Own oats,372,13,67,7,10\nOwn beans,100,7,22,1,'
  for (const carbs of ['Total Carbohydrate (g)', 'Carbs'])
    await confirm(
      await review(
        'foods.csv',
        `Food,Calories,Protein,${carbs},Fat,Fiber\n${carbs === 'Carbs' ? rows.replaceAll('Own', 'Net') : rows}`,
      ),
    )
  const { foods } = (await here.owner.get(`/food-library?org_id=${here.orgId}`)).data
  const carbsOf = (name: string) =>
    foods.find((food: { name: string }) => food.name === name).nutrients_per_gram_json.carbsPerG
  expect(['Own oats', 'Own beans', 'Net oats', 'Net beans'].map(carbsOf)).toEqual([0.57, 0.22, 0.67, 0.22])
})

test.each([
  [
    'a portion, in German',
    'Lebensmittel;Portion (g);kcal je Portion;Eiweiß;Kohlenhydrate;Fett\nOwn quark;250;170;30;10;0,5',
  ],
  [
    '100 g, and a portion beside them',
    ',100 g,100 g,per portion,per portion\nFood,kcal,Protein,kcal,Protein\nOwn quark,68,12,170,30',
  ],
  ['50 g, as one heading says', 'Food,Per 50 g serving kcal,Protein,Carbs,Fat\nOwn quark,~34,6,2,0.1'],
  [
    'a serving, as the title says',
    'Values per serving\nFood,Amount,kcal,P,C,F\nDAIRY,,,,,\nOwn quark,250 g,170,30,10,0.5',
  ],
])('values of foods are for %s', async (_, file) => {
  const here = practice()
  const { review, confirm } = importer(here)
  const job = await review('foods.csv', file)
  expect(job.preview!.questions!.filter(({ id }) => id === 'food_amount')).toEqual([])
  await confirm(job)
  const { foods } = (await here.owner.get(`/food-library?org_id=${here.orgId}`)).data
  expect(foods).toMatchObject([
    { name: 'Own quark', nutrients_per_gram_json: { caloriesPerG: 0.68, proteinPerG: 0.12 } },
  ])
})

test.each([
  ['60 g oats', ['oats 60 g']],
  ['2 eggs', ['eggs 2 piece']],
  ['Chicken breast, 180 g', ['Chicken breast 180 g']],
  ['Rice (80g dry)', ['Rice, dry 80 g']],
  ['½ avocado', ['avocado 0.5 piece']],
  ['80 g oats, 250 ml milk, 1 banana', ['oats 80 g', 'milk 250 g', 'banana 1 piece']],
  ['2 eggs, 2 slices rye bread', ['eggs 2 piece', 'rye bread 2 slices']],
  ['Salad, 50 g feta', ['Salad null piece', 'feta 50 g']],
  ['Oats, 50 g dry', ['Oats, dry 50 g']],
  ['Steak 200g / sweet potato 150g', ['Steak 200 g', 'sweet potato 150 g']],
  ['Chicken salad (150g chicken, 1 tbsp oil)', ['Chicken salad (150g chicken, 1 tbsp oil) null piece']],
  ['Protein shake - 30g whey, 250ml water', ['Protein shake - 30g whey null piece', 'water 250 g']],
  ['Ψάρι (150 γρ.), χόρτα, 1 κ.σ. ελαιόλαδο', ['Ψάρι 150 g', 'χόρτα null piece', 'ελαιόλαδο 1 κ.σ.']],
  ['Σαλάτα, 50 γρ φέτα', ['Σαλάτα null piece', 'φέτα 50 g']],
  ['1x apple, 10x almonds', ['apple 1 piece', 'almonds 10 piece']],
  ['2 slices toast, 3 egg whites', ['toast 2 slices', 'egg whites 3 piece']],
  ['200 kcal snack', ['200 kcal snack null piece']],
  ['Greek yoghurt 2%', ['Greek yoghurt 2% null piece']],
  ['2% milk 200 ml', ['2% milk 200 g']],
  ['Omega 3', ['Omega 3 null piece']],
  ['Apple 1', ['Apple 1 piece']],
  ['Dates (pitted) 3', ['Dates (pitted) 3 piece']],
  ['1 banana (120 g)', ['banana 120 g']],
  ['1 tbsp (15 ml) olive oil', ['olive oil 15 g']],
  ['2 tbsp peanut butter (32 g)', ['peanut butter 32 g']],
  ['Chickpeas 1/2 cup canned', ['Chickpeas, canned 0.5 cup']],
  ['Dark chocolate 2 squares', ['Dark chocolate 2 squares']],
  ['80/20 ground beef 4 oz', ['80/20 ground beef 113.4 g']],
  ['1½ cups rice and 150 g chicken', ['rice 1.5 cups', 'chicken 150 g']],
  ['2 φέτες ψωμί, μισό αβοκάντο', ['ψωμί 2 φέτες', 'αβοκάντο 0.5 piece']],
  ['Chicken breast 150g, rice 60g, salad', ['Chicken breast 150 g', 'rice 60 g', 'salad null piece']],
  ['Yoghurt, Greek 200 g, honey 10 g', ['Yoghurt, Greek 200 g', 'honey 10 g']],
  ['2 eggs, scrambled, 1 ½ cups milk', ['eggs, scrambled 2 piece', 'milk 1.5 cups']],
  ['Peanut butter, 1 heaped tbsp', ['Peanut butter, 1 heaped tbsp null piece']],
  ['Butter, 1 knob', ['Butter, 1 knob null piece']],
  // A bare number
  ['Chicken breast 150', ['Chicken breast 150 g']],
  ['Oats 50', ['Oats 50 g']],
  ['12 egg whites', ['egg whites 12 piece']],
  ['Almonds 20', ['Almonds 20 null piece']],
  ['7up', ['7up null piece']],
  // What says two amounts, or none that anybody knows
  ['Chicken 150 g / 5 oz', ['Chicken 150 g']],
  ['1 tbsp + 1 tsp honey', ['1 tbsp + 1 tsp honey null piece']],
  ['2 tins tuna 160g', ['2 tins tuna 160g null piece']],
  ['100 g cod or 150 g beans', ['100 g cod or 150 g beans null piece']],
  ['a few almonds', ['a few almonds null piece']],
  ['2 wraps with 10 g butter each', ['wraps 2 piece', '10 g butter each null piece']],
])('%s in a plan', (text, foods) => {
  expect(foodsIn(text).map(({ name, quantity, unit }) => `${name} ${quantity} ${unit}`)).toEqual(foods)
})

test.each<[text: string, amount: Amount]>([
  ['6 oz', { quantity: 170.1, unit: 'g' }],
  ['0,2 kg', { quantity: 200, unit: 'g' }],
  ['200-250 g', { quantity: 225, unit: 'g' }],
  ['1 cup (250 ml)', { quantity: 250, unit: 'g' }],
  ['2 x 30 g', { quantity: 60, unit: 'g' }],
  ['1 1/2 kg', { quantity: 1500, unit: 'g' }],
  ['~10', { quantity: 10, unit: 'g' }],
  ['30g x2', { quantity: 60, unit: 'g' }],
  ['2 (150 g each)', { quantity: 300, unit: 'g' }],
  ['1,000 g', { quantity: 1000, unit: 'g' }],
  ['1.250 kg', { quantity: 1250, unit: 'g' }],
  ['150', { quantity: 150, unit: 'g' }],
  ['2', { quantity: 2, unit: 'piece' }],
  ['1½', { quantity: 1.5, unit: 'piece' }],
  ['2-3 slices', { quantity: 2.5, unit: 'slices' }],
  ['2 tbsp', { quantity: 2, unit: 'tbsp' }],
  ['a handful', { quantity: 1, unit: 'handful' }],
  ['1 ½ cups', { quantity: 1.5, unit: 'cups' }],
  ['4 ½ oz', { quantity: 127.6, unit: 'g' }],
  ['1-1.5 tbsp', { quantity: 1.25, unit: 'tbsp' }],
  ['.5 cup', { quantity: 0.5, unit: 'cup' }],
  ['½ x 400 g tin', { quantity: 200, unit: 'g' }],
  ...['1+ cups', '01-Feb', 'to taste', 'half a 400 g tin', '2 tins (400 g)', '400 g (240 g drained)', '1 lb 4 oz'].map(
    (text): [string, Amount] => [text, { quantity: null, unit: 'piece' }],
  ),
])('%s of a food', (text, amount) => {
  expect(readAmount(text)).toEqual(amount)
})

test.each([
  ['Forearm', 'cm', 'Waist (in),Forearm\n13/1/2026,34,11', ['in', 'cm']],
  ['Forearm', 'cm', 'Waist,Forearm\n13/1/2026,34,11', ['in', 'cm']],
  ['Forearm', 'cm', 'Waist (in),Forearm (cm)\n13/1/2026,34,28', undefined],
  ['Forearm', 'cm', 'Waist (cm),Forearm\n13/1/2026,84,28', undefined],
  ['Creatine', 'g', 'Weight (lb),Creatine\n13/1/2026,180,5', undefined],
  ['Sleep Duration', 'h', 'Energy,Sleep\n13/1/2026,8,7', ['h']],
  ['Sleep Duration', 'h', 'Energy,Sleep\n13/1/2026,8,7.5', undefined],
])('%s in %s: the unit of the last column of "%s" is asked as %j', async (name, unit, columns, options) => {
  const here = practice()
  const metric = { org_id: here.orgId, key: 'own', name, unit, category: 'custom', input_type: 'number' }
  if (!name.startsWith('Sleep')) await here.owner.post('/org-metrics', metric)
  const job = await importer(here).review('Anna Berg.csv', `Date,${columns}`)
  const column = job.mapping!.sheets[0]!.columns!.at(-1)!
  expect(column.unit_options).toEqual(options)
  expect(column.target).toBe(name.startsWith('Sleep') ? 'sys-sleep' : 'own')
})
