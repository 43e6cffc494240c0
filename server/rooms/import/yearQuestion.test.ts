/*
 * Checks how dates written without a year get one, with the upload fixed at 10 March 2026. The
 * helper `read` turns short text rows into a table, runs datedSheet on it and returns the
 * resulting date cells with the questions for the coach. The tests go from plain resolution to
 * days ahead of the upload, then to the question itself and what may answer it. The last group
 * covers written years, where oldYearIn looks for a January that still says the old year.
 */
import { expect, test } from 'vitest'
import { readTable } from './analysis/tables'
import { datedSheet, oldYearIn } from './yearQuestion'

/**
 * Rows are "name,date,weight,waist" without a header. Only weight, column C, is mapped to a
 * metric, so a row with just a waist has no imported value.
 */
function read(
  rows: string,
  { name = 'Weights', date = 'Date', answer }: { name?: string; date?: string; answer?: string } = {},
) {
  const own = { name, rows: `Name,${date},Weight,Waist\n${rows}`.split('\n').map((row) => row.split(',')) }
  const sheet = {
    sheet_index: 0,
    sheet_name: name,
    action: 'import' as const,
    target: 'metric_entries' as const,
    columns: [{ column: 'C', target: 'sys-weight' }],
  }
  // Day first, so 3/1 is 3 January. The answer is stored under 0, the index of the sheet.
  const { table, questions } = datedSheet(
    { sheet, own, table: readTable(own)! },
    'dmy',
    answer ? { years: { 0: answer } } : {},
    {
      uploadedOn: '2026-03-10',
    },
  )
  return { days: table.rows.map(({ cells }) => cells[1]), questions }
}

// The upload day is the limit: 20/12 can't be 2026 yet, so it becomes 2025, while 9/3 is the day
// before and stays 2026. Rows are also read together. In "stopped early", 16/3 of A lies after the
// upload and goes to 2025, and the rows of B follow although they would fit 2026. A 29/2 needs a
// leap year and pulls its neighbours to 2024. Text that is no date, such as 30/2, stays as
// written.
test.each([
  ['over a new year', 'A,20/12,1\nA,3/1,1\nA,9/3,1', ['2025-12-20', '2026-01-03', '2026-03-09']],
  ['newest first', 'A,9 Mar,1\nA,Jan 3rd,1\nA,Σαβ 20 Δεκ,1', ['2026-03-09', '2026-01-03', '2025-12-20']],
  ['newest first, of whom the last was a year ago', 'A,16/3,1\nA,9/3,1', ['2025-03-16', '2025-03-09']],
  ['months apart', 'A,12.3.,1\nA,20.10.,1', ['2025-03-12', '2025-10-20']],
  [
    'a little out of order',
    'A,20/2,1\nA,18/2,1\nA,19/2,1\nA,1/3,1',
    ['2026-02-20', '2026-02-18', '2026-02-19', '2026-03-01'],
  ],
  ['of two people', 'A,2/11,1\nA,3/1,1\nB,4/11,1\nB,5/2,1', ['2025-11-02', '2026-01-03', '2025-11-04', '2026-02-05']],
  [
    'of two measures',
    'A,2/11,1\nA,3/1,1\nA,5/2,1\nA,2/11,,1\nA,3/1,,1',
    ['2025-11-02', '2026-01-03', '2026-02-05', '2025-11-02', '2026-01-03'],
  ],
  [
    'of somebody who stopped early',
    'A,2/3,1\nA,9/3,1\nA,16/3,1\nB,2/3,1\nB,9/3,1',
    ['2025-03-02', '2025-03-09', '2025-03-16', '2025-03-02', '2025-03-09'],
  ],
  ['around the one year written', 'A,20/12,1\nA,3/1/2024,1\nA,9/3,1', ['2023-12-20', '2024-01-03', '2024-03-09']],
  ['never after the upload', 'A,1/3/2026,1\nA,1/11,1\nA,1/7,1', ['2026-03-01', '2025-11-01', '2025-07-01']],
  ['on a leap day', 'A,29/2,1', ['2024-02-29']],
  [
    'around a leap day',
    'A,27/2,1\nA,29/2,1\nA,1/3,1\nB,2/3,1',
    ['2024-02-27', '2024-02-29', '2024-03-01', '2024-03-02'],
  ],
  ['beside what is none', 'A,30/2,1\nA,Martes 3,1\nA,8/3,1', ['30/2', 'Martes 3', '2026-03-08']],
])('days without a year, %s', (_, rows, expected) => {
  expect(read(rows).days).toEqual(expected)
})

test('the week that still runs ends after the upload, and takes no other day back a year', () => {
  // 15/3 lies five days after the upload, but the week ending then has begun by 10 March, so 2026
  // holds. Under a plain "Date" heading, a weight after the upload sends the rows to 2025.
  const { days, questions } = read('A,1/3,1\nA,8/3,1\nA,15/3,1', { date: 'Week ending' })
  expect(days).toEqual(['2026-03-01', '2026-03-08', '2026-03-15'])
  expect(questions).toMatchObject([{ default: '2026' }])
})

test.each([
  ['the month', ['31/3'], ['2026-03-31']],
  [
    'a whole year',
    ['31/3', '30/6', '30/9', '31/12', '28/2'],
    ['2026-03-31', '2026-06-30', '2026-09-30', '2026-12-31', '2027-02-28'],
  ],
])('days to come that stand there with their targets take no measured one back a year: %s', (_, ahead, expected) => {
  // The days ahead have a waist but no weight, so they hold no imported value and may lie after
  // the upload. The years still run on in order: 28/2 after 31/12 becomes 2027.
  const { days, questions } = read(
    `A,2/3,80,90\nA,3/3,,90\nA,9/3,79,90\nA,10/3,,90\n${ahead.map((day) => `A,${day},,90`).join('\n')}`,
  )
  expect(days).toEqual(['2026-03-02', '2026-03-03', '2026-03-09', '2026-03-10', ...expected])
  expect(questions).toMatchObject([{ default: '2026' }])
})

test('where days to come may hold planned values, the running year can be chosen', () => {
  // Here 30/3 does have a weight and lies after the upload, so 2025 is the default and 2026
  // remains a choice.
  const rows = 'A,2/3,80\nA,9/3,79\nA,16/3,78\nA,30/3,77'
  const values = ({ questions }: ReturnType<typeof read>) => questions[0]!.options!.map(({ value }) => value)
  expect(values(read(rows))).toEqual(['2026', '2025', '2024', '2023', '2022', '2021'])
  expect(read(rows).questions).toMatchObject([{ default: '2025', items: ['2/3 → 2 Mar 2025', '30/3 → 30 Mar 2025'] }])
  expect(read(rows, { answer: '2026' }).days).toEqual(['2026-03-02', '2026-03-09', '2026-03-16', '2026-03-30'])
  // 2, 9, 16 and 30 March are Mondays in 2026 but Sundays in 2025, so the weekday outweighs the
  // day ahead.
  expect(read(rows.replaceAll('A,', 'A,Mon ')).questions).toMatchObject([{ default: '2026' }])
  expect(values(read('A,2/3,80\nA,9/3,79'))).not.toContain('2027')
})

test('the year is asked for where the rows leave it open; the name of the sheet may answer', () => {
  const rows = 'A,20/12,1\nA,3/1,1'
  const [question] = read(rows).questions
  // The year asked for is that of the latest date: with 2026, the December before it falls in
  // 2025. The answer 2024 below likewise puts December in 2023.
  expect(question).toMatchObject({ default: '2026', items: ['20/12 → 20 Dec 2025', '3/1 → 3 Jan 2026'] })
  expect(read(rows, { answer: '2024' }).days).toEqual(['2023-12-20', '2024-01-03'])
  expect(read(rows, { answer: 'none' }).days).toEqual(['2025-12-20', '2026-01-03'])
  // Both days would fit 2026 too, so the year in the name decides.
  expect(read('A,1/2,1\nA,1/3,1', { name: 'Check 2025' }).days).toEqual(['2025-02-01', '2025-03-01'])
  // The name gives the year in which the rows begin; January runs on into 2026.
  const goesOn = read('A,15/12,1\nA,20/12,1\nA,3/1,1', { name: 'Weights 2025' })
  expect(goesOn.days).toEqual(['2025-12-15', '2025-12-20', '2026-01-03'])
  // A full date in the name isn't taken as the year of the rows, so 3/1 may still fall after it.
  expect(read(rows, { name: 'Export 2025-12-24' }).days).toEqual(['2025-12-20', '2026-01-03'])
  const wholeYear = 'A,5/1,1\nA,9/3,1\nA,31/12,1'
  expect(read(wholeYear, { name: 'Export 9 Mar 2026' }).questions).toMatchObject([{ default: '2025' }])
  expect(read('A,Mon 3/11,1\nA,Mon 10/11,1').questions).toMatchObject([{ default: '2025' }])
  // One written year settles its neighbours, and nothing is left to ask.
  expect(read('A,20/12/2025,1\nA,3/1,1').questions).toEqual([])
})

// The find is a January that falls back a year right beside a December of the same person, in
// either row order. With 31/12/2025 for A and 1/1/2025 for B there is no such jump, so nothing is
// found.
test.each([
  ['one day', 'A,29/12/2025,1\nA,31/12/2025,1\nA,1/1/2025,1\nA,5/1/2026,1', '2025-01-01'],
  ['newest first', 'A,5/1/2025,1\nA,1/1/2025,1\nA,31/12/2025,1\nA,29/12/2025,1', '2025-01-01'],
  ['of one person', 'A,5/1/2026,1\nB,29/12/2025,1\nB,31/12/2025,1\nB,1/1/2025,1', '2025-01-01'],
  ['of two people in the same year', 'A,29/12/2025,1\nA,31/12/2025,1\nB,1/1/2025,1\nB,5/1/2025,1', undefined],
  ['in its own year', 'A,31/12/2025,1\nA,1/1/2026,1', undefined],
])('January that seems to say the old year is pointed out: %s', (_, rows, found) => {
  const table = readTable({
    name: 'Weights',
    rows: `Name,Date,Weight\n${rows}`.split('\n').map((row) => row.split(',')),
  })!
  expect(oldYearIn(table, 'dmy')).toBe(found)
  // Every date here has its year written, so pointing one out mustn't lead to a question about the
  // year.
  expect(read(rows).questions).toEqual([])
})
