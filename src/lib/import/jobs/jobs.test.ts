/*
 * Checks the rules of an import by calling its functions with literal input and comparing what
 * comes back. No server, cache or state is shared between the tests, so their order doesn't
 * matter. Where one function has many edge cases, a table of rows feeds a single check. Texts are
 * compared in full, so a new wording has to be changed here too.
 */
import { expect, test } from 'vitest'
import { chooseExercise, readAnswer, scaleHints, writeAnswer } from './answers'
import { buildImportMapping, initialResolutions, mapColumn, switchSheet } from './mapping'
import { metricKeyFromHeader, metricKeyOf } from './metricKey'
import {
  type FoundClient,
  formatImportFileSize,
  type ImportResult,
  type ImportSheetMapping,
  importFileProblem,
} from './records'
import { stepStates, structureResultLines, undoQuestion } from './result'

// The short keys show the fallback: "Χ" is the Greek letter and gives "ch", under three
// characters, so the column's letter goes in front. "%" leaves nothing, and the trailing dash is
// dropped. The sign in "µg" is the micro sign, not the Greek letter, so only "g" is left.
test.each([
  ['Βάρος (kg)', 'B', 'varos-kg'],
  ['Ύπνος (ώρες)', 'E', 'ypnos-ores'],
  ['Crème Brûlée', 'H', 'creme-brulee'],
  ['Sys BP', 'C', 'x-sys-bp'],
  ['Χ', 'F', 'col-f-ch'],
  ['%', 'D', 'col-d'],
  ['µg', 'M', 'col-m-g'],
  ['a'.repeat(70), 'N', 'a'.repeat(60)],
])('the column "%s" (%s) gets the key %s', (header, column, key) =>
  expect(metricKeyFromHeader(header, column)).toBe(key),
)

// Without the replacement of foreign letters all four headings in column B would end as "col-b",
// and their values would run together in one metric. A Greek heading passes through unchanged.
test('headings that have no Latin letters get keys of their own', () => {
  const keys = ['体重', '心情', 'משקל', 'نوم'].map((header) => metricKeyOf(header, 'B'))
  expect(new Set(keys).size).toBe(4)
  expect(metricKeyOf('Βάρος (kg)', 'B')).toBe('varos-kg')
})

// The limit itself is still allowed: 20 × 1024 × 1024 is 20,971,520 bytes, and one byte more is
// refused. The ending is compared in lower case.
test.each([
  ['Report.XLSX', 1, null],
  ['old.xls', 1, 'Legacy .xls files are not supported. Save as .xlsx and try again.'],
  ['plan', 1, 'Upload a .xlsx or .csv file.'],
  ['plan.pdf', 1, 'Upload a .xlsx or .csv file.'],
  ['a.csv', 20_971_520, null],
  ['a.csv', 20_971_521, 'The file is larger than 20 MB.'],
])('the file %s of %i bytes', (name, size, problem) => expect(importFileProblem({ name, size })).toBe(problem))

// An empty file still shows 1 KB. One byte below a megabyte rounds up to 1024 KB, because the unit
// is chosen before the rounding.
test('sizes', () => {
  expect([0, 1_048_575, 1_048_576, 5_500_000].map(formatImportFileSize)).toEqual([
    '1 KB',
    '1024 KB',
    '1.0 MB',
    '5.2 MB',
  ])
})

test('an answer below another keeps its neighbours, and a scale says what its words stand for', () => {
  const answers = writeAnswer({ units: { weight: 'lb', waist: 'cm' } }, 'units.weight', 'kg')
  expect(answers).toEqual({ units: { weight: 'kg', waist: 'cm' } })
  // Cut at the first dot only: "a" is the name and "b.c" the member, dot included.
  expect(readAnswer({ a: { 'b.c': 1 } }, 'a.b.c')).toBe(1)
  // Null removes the entry and leaves an empty object behind, not a missing one.
  expect(chooseExercise(chooseExercise({}, 'Dip', '7'), 'Dip', null)).toEqual({ exercises: {} })
  // The leading count goes and "answers" stays; an item without an arrow has no second half and is
  // dropped.
  expect(scaleHints(['Great → 12 answers', 'no arrow'])).toEqual(new Map([['Great', 'answers']]))
})

/**
 * The least a sheet can have. Without a target and columns it counts as a table that goes nowhere,
 * so a test has to pass whatever should make it importable.
 */
const sheet = (more: Partial<ImportSheetMapping>): ImportSheetMapping => ({
  sheet_index: 0,
  sheet_name: 'Log',
  action: 'import',
  ...more,
})

test('a table whose columns go nowhere is sent as skipped, everything unknown goes back as it came', () => {
  // Kept in a variable because `note` is not part of ImportMapping: TypeScript would refuse it in
  // a literal passed directly.
  const mapping = { sheets: [], note: 'kept' }
  const edits = {
    answers: {},
    resolutions: {},
    sheets: [
      sheet({ columns: [{ column: 'A', target: null }] }),
      sheet({ columns: [{ column: 'A', target: 'sys-weight' }] }),
      sheet({ target: 'workout_program' }),
    ],
  }
  // The three sheets differ in one point each: a column without a target, a column with one, and a
  // plan that needs no columns at all.
  const sent = buildImportMapping(mapping, edits)
  expect(sent).toMatchObject({ note: 'kept' })
  expect(sent.sheets.map(({ action }) => action)).toEqual(['skip', 'import', 'import'])
  expect(switchSheet(sheet({ target: 'nutrition_plan', disposition: 'skip' }), true).disposition).toBe('template')
})

test('a column left out keeps its new metric on offer; another metric drops it', () => {
  // There is no header, so both key and name are made from the column's letter.
  const made = mapColumn({ column: 'C', target: null, unit: 'cm' }, '__create__')
  expect(made).toMatchObject({ target: 'column-c', new_metric: { name: 'Column C', unit: 'cm', input_type: 'number' } })
  expect(mapColumn(made, '__none__')).toMatchObject({ target: null, new_metric: { key: 'column-c' } })
  expect(mapColumn(made, 'sys-waist').new_metric).toBeNull()
})

// Each label names the rule that should decide. "from file" also has a suggested id, to show that
// a name from the file goes first, and "doubtful" has such a name, to show that `usual` goes
// before it. The stored answer beats even a known id.
test('clients start with what is known of them', () => {
  const found = (label: string, more: Partial<FoundClient>): FoundClient => ({
    label,
    rows: 1,
    match_kind: 'none',
    ...more,
  })
  const preview = {
    clients_found: [
      found('stored', { client_id: '1' }),
      found('exact', { client_id: '2' }),
      found('from file', { suggestions: [{ full_name: 'Anna', from_file: true }], suggested_client_id: '3' }),
      found('likely', { suggested_client_id: '3' }),
      found('new', {}),
      found('doubtful', { suggestions: [{ full_name: 'Anna', from_file: true }], usual: { action: 'skip' } }),
    ],
  }
  expect(initialResolutions({ sheets: [], client_resolutions: { stored: { action: 'skip' } } }, preview)).toEqual({
    stored: { action: 'skip' },
    exact: { action: 'match', client_id: '2' },
    'from file': { action: 'match_new', name: 'Anna' },
    likely: { action: 'match', client_id: '3' },
    new: { action: 'create' },
    doubtful: { action: 'skip' },
  })
})

test('the steps of an import, and the sentences about what it made', () => {
  // Cuts each state to its first letter, so that the five steps read as one short word.
  const states = (status: Parameters<typeof stepStates>[0]) =>
    stepStates(status)
      .map(({ state }) => state[0])
      .join('')
  expect([states('undone'), states('failed'), states('importing')]).toEqual(['ddddd', 'dawww', 'dddaw'])
  expect(stepStates('failed')[1]!.isRunning).toBe(false)
  // Zero submissions and zero completed sessions get no words. The foods come before the calendar,
  // although the input has them the other way round.
  expect(
    structureResultLines({
      checkin: { name: 'Weekly', fields: 4, submissions: 0 },
      calendar: { planned: 5, completed: 0 },
      food_database: { created: 2, matched: 1 },
    }),
  ).toEqual([
    'Check-in form "Weekly" with 4 fields.',
    '2 foods added to your library (1 already existed).',
    'Calendar: 5 sessions scheduled.',
  ])
})

// `entries_written` has a column of its own and is left out of the result's type, so no row can
// set it twice.
test.each<[string, Omit<ImportResult, 'entries_written'>, number, string]>([
  ['entries', {}, 8, 'All 8 imported entries will be deleted.'],
  [
    'clients and entries',
    { clients_created: [{ full_name: 'Cleo Fox' }] },
    8,
    'All 8 imported entries will be deleted and the 1 client it created will be removed. Clients in use by now stay.',
  ],
  [
    'past check-ins',
    { structures_created: { checkin: { name: 'Weekly', fields: 4, submissions: 2 } } },
    0,
    '2 past check-ins with what clients wrote will be deleted. Whatever it made goes too, unless it has been used since.',
  ],
  [
    'what was filled in for others',
    { clients_updated: 2 },
    0,
    'What it filled in for 2 existing clients, such as a phone number or notes with an allergy, will be emptied where nobody has changed it.',
  ],
  [
    'a program that is followed',
    { programs_created: [{ id: 'p', name: 'Peak', workouts: 3, disposition: 'assign' }] },
    0,
    'Whatever it made goes too, unless it has been used since. What the client followed before "Peak" comes back, unless that has been used.',
  ],
])('the question before an undo names %s', (_, result, entries_written, gone) => {
  // The closing sentence is the same for every row and is added here, which keeps the rows to what
  // differs.
  expect(undoQuestion({ entries_written, ...result })).toBe(
    `${gone} Data that existed before the import is not touched.`,
  )
})
