/*
 * Follows an import from raw bytes to finished records, mostly through the public functions of
 * each step. The first tests read real text files and workbooks built in memory, then check how
 * tables and kinds of sheets are recognised. The later ones skip the files and hand over headers
 * and rows directly, to see which column is taken for what and which foods, exercises, questions
 * and habits come out. Greek and Spanish samples stand beside the English ones because headers,
 * values and encodings are all matched by language.
 */
import { utils, write } from '@e965/xlsx'
import { expect, test } from 'vitest'
import { readCells, tableOf } from './cells'
import { buildTemplateFields, guessDailyLogColumns, inferColumnType } from './dailyLogColumns'
import { isDateHeader } from './headers'
import {
  buildExerciseRecord,
  buildFoodRecord,
  guessExerciseColumns,
  guessFoodColumns,
  parseInlineServing,
} from './libraryRecords'
import { guessSheetType, readWorkbook } from './wizard'

/**
 * Writes a true XLSX in memory, one sheet per entry. With `cellDates` a `Date` is stored as a date
 * cell, which the reader has to turn back into a day.
 */
const bytesOf = (sheets: Record<string, unknown[][]>) => {
  const book = utils.book_new()
  for (const [name, rows] of Object.entries(sheets)) {
    utils.book_append_sheet(book, utils.aoa_to_sheet(rows, { cellDates: true }), name)
  }
  return new Uint8Array(write(book, { type: 'array', bookType: 'xlsx' }))
}

test('a text file keeps its cells as they are written, in UTF-8 and as older programs write', async () => {
  // The comma sits inside quotation marks, so it isn't counted when the separator is chosen, and
  // the semicolon wins.
  const text = 'Ημερομηνία;Βάρος\n03/04/2026;"82,5"\n04/04/2026;8-12\n'
  const greek = Uint8Array.from(text, (letter) => {
    const code = letter.charCodeAt(0)
    // Greek letters stand in windows-1253 at their Unicode number less 0x2d0: α, 0x3b1, becomes
    // the byte 0xe1. These bytes are no valid UTF-8, which is what sends the reader to its
    // fallback.
    return code > 0x7f ? code - 0x2d0 : code
  })
  // Two bytes a letter, the larger one first, and line ends of early Macs.
  const wide = Uint8Array.from(
    [...`\uFEFF${text.replaceAll('\n', '\r')}`].flatMap((letter) => {
      // The mark at the front comes out as the bytes FE FF, by which the reader knows the order of
      // the two bytes.
      const code = letter.charCodeAt(0)
      return [code >> 8, code & 0xff]
    }),
  )
  for (const bytes of [new TextEncoder().encode(`\uFEFF${text}`), greek, wide]) {
    expect(await readCells(bytes, 'weights.csv')).toEqual([
      {
        name: 'weights',
        rows: [
          ['Ημερομηνία', 'Βάρος'],
          ['03/04/2026', '82,5'],
          ['04/04/2026', '8-12'],
        ],
      },
    ])
  }
  // Here í and ñ are single high bytes between plain letters. No run reaches three, so the text is
  // taken for Western European and not for Greek.
  const [western] = await readCells(
    Uint8Array.from('Día,Sueño', (letter) => letter.charCodeAt(0)),
    'a.csv',
  )
  expect(western!.rows).toEqual([['Día', 'Sueño']])
})

test('a table begins below its titles; dates are days, and columns without a name get one', async () => {
  const [sheet] = await readCells(
    bytesOf({
      Log: [['My diary'], [], ['Date', 'Weight', null, 'Weight'], [new Date(2026, 2, 4), 82.5, 'x', 1]],
    }),
    'diary.xlsx',
  )
  const table = tableOf(sheet!.rows)
  // The title row has one filled cell where two are needed, so the third row becomes the header.
  // Its empty third cell is named after the letter C, and the repeated "Weight" gets a number.
  expect(table.headers).toEqual(['Date', 'Weight', 'Column C', 'Weight 2'])
  expect(table.rows).toEqual([['2026-03-04', 82.5, 'x', 1]])
})

test('a file that is no spreadsheet is refused, and an empty sheet is skipped', async () => {
  // The content decides, not the name: these bytes don't begin like a workbook although the file
  // ends in .xlsx.
  await expect(readWorkbook(new File(['%PDF-1.4 nothing'], 'plan.xlsx'))).rejects.toThrow()
  const file = new File(
    [
      bytesOf({
        Foods: [
          ['Food', 'Kcal', 'Protein'],
          ['Rice', 130, 3],
        ],
        Empty: [['Name', 'Kcal']],
      }),
    ],
    'a.xlsx',
  )
  const { sheets } = await readWorkbook(file)
  // A header with no row below it yields an empty table, without even its headers.
  expect(sheets).toMatchObject([
    { name: 'Foods', suggestedType: 'food_library' },
    { name: 'Empty', headers: [], rows: [], suggestedType: 'skip' },
  ])
})

// With the same headers, dates a week apart mean check-ins, while consecutive days or a single
// date mean a daily log. A date and one metric alone are too little for either.
test.each([
  [['Food', 'Fats', 'Notes'], [], 'food_library'],
  [['Exercise', 'Muscle group', 'Calories', 'Protein'], [], 'exercise_library'],
  [['Date', 'Weight', 'Sleep'], ['2026-03-01', '2026-03-08'], 'checkin'],
  [['Date', 'Weight', 'Sleep'], ['01/03/2026', '02/03/2026'], 'daily_log'],
  [['Date', 'Weight', 'Sleep'], ['2026-03-01'], 'daily_log'],
  [['Date', 'Weight'], ['2026-03-01', '2026-03-08'], 'skip'],
])('a sheet headed %j is taken for the right kind', (headers, dates, type) =>
  expect(
    guessSheetType(
      headers,
      dates.map((day) => ({ Date: day })),
    ),
  ).toBe(type),
)

// Null grams mean a serving of unknown weight; undefined means that no serving was found and the
// name stays whole. "1 potato salad" guards against finding the unit "pot" at the start of a word.
test.each([
  ['Greek yogurt (1 pot)', 'Greek yogurt', 'pot', null],
  ['Chicken breast (150 g)', 'Chicken breast', '150g serving', 150],
  ['Bread (2 slices)', 'Bread', 'slice', null],
  ['Banana (medium)', 'Banana', 'medium', null],
  ['Αυγό (Μεγάλο)', 'Αυγό', 'large', null],
  ['Apple (red)', 'Apple (red)', undefined, undefined],
  ['2 eggs', 'eggs', 'piece', null],
  ['12 almonds', '12 almonds', undefined, undefined],
  ['1 cup rice', 'rice', 'cup', null],
  ['2 tablespoons oil', 'oil', 'tablespoon', null],
  ['1 potato salad', 'potato salad', 'piece', null],
])('the serving in "%s"', (text, name, unit, grams) => {
  const { cleanName, inlineServing } = parseInlineServing(text)
  expect([cleanName, inlineServing?.unitName, inlineServing?.gramsPerUnit]).toEqual([name, unit, grams])
})

test('rows become foods and exercises; a comma is a decimal mark too', () => {
  // Nutrients are read per 100 g, whatever the serving in the name: "63,5" gives 0.635 per gram,
  // not 63.5 / 150. The negative fat becomes 0.
  const foodRow = { Food: 'Skyr (150 g)', Kcal: '63,5', Protein: 11, Fat: '-1' }
  expect(buildFoodRecord(foodRow, guessFoodColumns(Object.keys(foodRow)), 'org')).toMatchObject({
    name: 'Skyr',
    category: 'other',
    macro_group: 'protein',
    nutrients_per_gram_json: { caloriesPerG: 0.635, proteinPerG: 0.11, fatsPerG: 0 },
    serving_units_json: [{ unitId: 'gram' }, { displayName: '150g serving', gramsPerUnit: 150 }],
  })
  const row = { Exercise: 'Dip', Muscle: 'Chest, Triceps / shoulders', Equipment: '', Notes: ' Slow ' }
  expect(buildExerciseRecord(row, guessExerciseColumns(Object.keys(row)), 'org')).toMatchObject({
    name: 'Dip',
    equipment_json: null,
    instructions: 'Slow',
  })
  // Capitals are written without accents, so these headers match only once accents are dropped;
  // the values are translated into the English names.
  const greek = { ΑΣΚΗΣΗ: 'Πιέσεις', 'ΜΥΪΚΗ ΟΜΑΔΑ': 'Στήθος', ΕΞΟΠΛΙΣΜΟΣ: 'Μπάρα, Πάγκος' }
  expect(buildExerciseRecord(greek, guessExerciseColumns(Object.keys(greek)), 'org')).toMatchObject({
    primary_muscle: 'Chest',
    equipment_json: ['Barbell', 'Bench'],
  })
  // The kilojoules stand first but must not be taken for calories: 380 / 100 is 3.8, where 1590
  // would give 15.9.
  const inBoth = { Food: 'Oats', 'Energy (kJ)': 1590, 'Energy (kcal)': 380 }
  const oats = buildFoodRecord(inBoth, guessFoodColumns(Object.keys(inBoth)), 'org')!
  expect(oats.nutrients_per_gram_json.caloriesPerG).toBeCloseTo(3.8)
  expect(buildFoodRecord({ Food: ' ' }, guessFoodColumns(['Food']), 'org')).toBeNull()
})

test('the column that says it is taken for the name, and no code or group before it', () => {
  // The added energy column is only there to make the headers look like a food table.
  const nameIn = (...headers: string[]) => guessFoodColumns([...headers, 'Energy (kcal)']).name
  expect(nameIn('Food Code', 'Food Name', 'Group')).toBe('Food Name')
  // "Item" comes first and could be a name too, but loses to the header that says so more clearly.
  expect(nameIn('Item', 'Food Name')).toBe('Food Name')
  expect(nameIn('Food Group', 'Product name (English)')).toBe('Product name (English)')
  expect(nameIn('Food Code')).toBeNull()
  // "Saturated fat" also holds the word and stands first; without its unit, "Fat (g)" matches
  // exactly.
  expect(guessFoodColumns(['Food', 'Saturated fat', 'Fat (g)']).fats).toBe('Fat (g)')
})

test('dates, phone numbers and texts with digits make no column of numbers', () => {
  const types = [
    ['2026-01-12'],
    ['12.1.2026'],
    ['3 Mar 2026'],
    ['0612345678'],
    ['12,5 kg'],
    ['8.000', '900'],
    ['3', '7'],
  ]
  // "8.000" is read as 8, so it is the 900 beside it that makes this column a number and not a
  // scale.
  expect(types.map(inferColumnType)).toEqual(['text', 'text', 'text', 'text', 'number', 'number', 'scale'])
})

test('columns of a diary find their metric; dates are left out, and nothing else', () => {
  // "Diastolic" merely contains "dia", which must be a whole word to count. "BP Dia" and "Steps
  // per day" do have a date word, but they name a metric.
  expect(['Date', 'Check-in day', 'Diastolic', 'BP Dia', 'Steps per day', 'Ημ/νία'].filter(isDateHeader)).toEqual([
    'Date',
    'Check-in day',
    'Ημ/νία',
  ])
  const headers = ['Date', 'Weight (kg)', 'Mood (1-10)', 'Body fat %', 'Steps per day', 'Vitamin D', 'Focus']
  // Only two columns have cells. The other samples are empty and would count as text, so the types
  // expected for them can come only from the catalogue.
  const rows = [
    { 'Vitamin D': '✓', Focus: 3 },
    { 'Vitamin D': '✗', Focus: 7 },
  ]
  // "1-10" is simply what stood in the brackets, while "Body fat %" has none and takes its unit
  // from the metric.
  expect(
    guessDailyLogColumns(headers, rows).map(({ metricKey, unit, inputType, isHabit }) => [
      metricKey,
      unit,
      inputType,
      isHabit,
    ]),
  ).toEqual([
    ['sys-weight', 'kg', 'number', false],
    ['sys-mood', '1-10', 'scale', false],
    ['sys-bodyfat', '%', 'number', false],
    ['sys-steps', expect.any(String), 'number', false],
    [null, null, 'boolean', true],
    [null, null, 'scale', false],
  ])
})

test('no two questions of a template share a key', () => {
  const rows = [{ Καφές: 'ναι', Γιόγκα: 'όχι' }]
  const headers = ['Καφές ', 'Γιόγκα', 'Weight', 'Body weight']
  // The trailing space in the first header keeps it from finding its cell, so its answers can't
  // show that it is a habit; the flag is set by hand.
  const mappings = guessDailyLogColumns(headers, rows).map((one, at) => (at < 2 ? { ...one, isHabit: true } : one))
  const { fields, habits } = buildTemplateFields(mappings)
  const keys = [...fields, ...habits].map(({ key }) => key)
  // Two habits and two fields: any shared key would make the set smaller than four.
  expect(new Set(keys).size).toBe(4)
  expect(fields.map(({ label }) => label)).toEqual(['Weight', 'Body weight'])

  // Nor do the habits of two files, which one client may get after another.
  const [later] = buildTemplateFields([{ ...mappings[0]!, header: 'Ύπνος ' }]).habits
  // A separate call knows nothing of the keys given out before, so no number is added. The keys
  // differ only if Greek headers keep their letters when a key is made of them.
  expect(keys).not.toContain(later!.key)
})
