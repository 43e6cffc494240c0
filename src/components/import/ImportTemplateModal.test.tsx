// @vitest-environment jsdom
import { screen, within } from '@testing-library/react'
import userEvent from '@testing-library/user-event'
import { expect, test } from 'vitest'
import { buildFoodRecord, guessFoodColumns } from '@/lib/import/libraryRecords'
import type { SheetType } from '@/lib/import/wizard'
import { network, practice, renderWithServer } from '@/testing/renderWithServer'
import ImportTemplateModal from './ImportTemplateModal'

/** Below them the first one stands again, and a sum. */
const foods = (count: number) => {
  // `at` starts at 0, so the names start at Food 1 and the calories at 100: Food 2 is `Food
  // 2,101,5`, and the 60th row is `Food 60,159,5`.
  const rows = Array.from({ length: count }, (_, at) => `Food ${at + 1},${100 + at},5`)
  // `foods(3)` gives five lines under the header, of which three are to be imported: the repeated
  // Food 1 and the Total line must not raise the count.
  return new File([['Name,Calories,Protein', ...rows, rows[0], 'Total,9000,300'].join('\n')], 'foods.csv', {
    type: 'text/csv',
  })
}

/**
 * Walks from the upload to the preview and leaves "Import Now" to the test. The first button is
 * awaited, as it appears only once the file has been read. The step after it is a plain state
 * change, so `getByRole` is enough.
 */
async function openPreview(file: File) {
  await userEvent.upload(await screen.findByLabelText('Spreadsheet'), file)
  await userEvent.click(await screen.findByRole('button', { name: 'Next: Column Mapping' }))
  await userEvent.click(screen.getByRole('button', { name: 'Next: Preview' }))
}

/**
 * The type decides only for a workbook of one sheet; with more sheets each one keeps its suggested
 * type.
 */
const open = (owner: Parameters<typeof renderWithServer>[0], type: SheetType = 'food_library') =>
  renderWithServer(owner, <ImportTemplateModal open onOpenChange={() => {}} preselectedType={type} />)

test('a list of foods is checked, imported and counted', async () => {
  const { owner, orgId } = practice()
  await open(owner)
  await openPreview(foods(60))
  // Six rows are the header and the five rows that a preview shows at most, though the file has 62
  // lines of data.
  expect(within(screen.getByRole('table')).getAllByRole('row')).toHaveLength(6)
  await userEvent.click(screen.getByRole('button', { name: 'Import Now' }))
  await screen.findByText('✓ 60 foods imported')
  // Food 60 is the last distinct row, so finding it shows that the end of the list was stored too,
  // not just its beginning.
  const { data } = await owner.get(`/food-library?org_id=${orgId}&search=Food%2060`)
  expect(JSON.stringify(data)).toContain('Food 60')
})

test('what the library has with the same values, as after a part of the table has failed, is not made twice', async () => {
  const { owner, orgId } = practice()
  // Has the values of the second line of `foods(3)`, 100 + 1 calories and 5 protein, so that one
  // of the three foods is already there before the import.
  const row = { Name: 'Food 2', Calories: 101, Protein: 5 }
  await owner.post('/food-library', buildFoodRecord(row, guessFoodColumns(Object.keys(row)), orgId)!)
  const { unmount } = await open(owner)
  await openPreview(foods(3))
  await userEvent.click(screen.getByRole('button', { name: 'Import Now' }))
  await screen.findByText('✓ 2 foods imported')
  await screen.findByText('1 food of "foods" not imported again.')
  await userEvent.click(screen.getByRole('button', { name: 'Done' }))
  // The wizard is removed before the next one is rendered, or the queries on `screen` could meet
  // two of them.
  unmount()

  const lifts = ['Exercise,Muscle,Equipment', 'Rope climb,Lats,Rope', 'Sled push,Quads,']
  const file = (rows: string[]) => new File([rows.join('\n')], 'lifts.csv', { type: 'text/csv' })
  // All three passes share one library. The first file holds only the header and Rope climb; the
  // second adds Sled push, so one of its two rows is new; the third repeats the second and creates
  // nothing.
  for (const [rows, outcome] of [
    [lifts.slice(0, 2), '✓ 1 exercise imported'],
    [lifts, '✓ 1 exercise imported'],
    [lifts, '2 exercises of "lifts" not imported again.'],
  ] as const) {
    const shown = await open(owner, 'exercise_library')
    await openPreview(file([...rows]))
    await userEvent.click(screen.getByRole('button', { name: 'Import Now' }))
    await screen.findByText(outcome)
    // The title for an empty result may stand only in the pass that creates nothing, which is the
    // one whose expected text has "again" in it.
    expect(Boolean(screen.queryByText('Nothing new to import'))).toBe(outcome.includes('again'))
    await userEvent.click(screen.getByRole('button', { name: 'Done' }))
    shown.unmount()
  }

  const log = ['Weight (kg),Mood of the day,Took creatine', '80,8,yes']
  // The same log goes in twice: the first pass creates the template, the second finds it there and
  // reports it as known.
  for (const outcome of ['✓ 1 daily log template(s) created', '1 daily log template of "log" not imported again.']) {
    const shown = await open(owner, 'daily_log')
    await openPreview(new File([log.join('\n')], 'log.csv', { type: 'text/csv' }))
    await userEvent.click(screen.getByRole('button', { name: 'Import Now' }))
    await screen.findByText(outcome)
    await userEvent.click(screen.getByRole('button', { name: 'Done' }))
    shown.unmount()
  }
})

test('what failed is named, and what was created is counted', async () => {
  const { owner } = practice()
  await open(owner)
  await openPreview(foods(3))
  // Set after the preview is open and before the import starts, so that it is the creation of the
  // foods that fails.
  network.fail('POST /food-library')
  await userEvent.click(screen.getByRole('button', { name: 'Import Now' }))
  await screen.findByText('Import failed')
  // The three names must stand in the order of the sheet, each once, without the repeated row or
  // the total.
  await screen.findByText(/^Food chunk 1: .*Not imported: Food 1, Food 2, Food 3$/)
})

test('a file that can’t be read says so and leaves the wizard where it is', async () => {
  const { owner } = practice()
  await open(owner)
  await userEvent.upload(await screen.findByLabelText('Spreadsheet'), new File(['%PDF-1.4'], 'plan.xlsx'))
  await screen.findByText('Parse Error')
  // The button belongs to the second step, so its absence shows that the wizard still stands at
  // the upload.
  expect(screen.queryByRole('button', { name: 'Next: Column Mapping' })).toBeNull()
})

test('a sheet without names imports nothing, and says what to do', async () => {
  const { owner } = practice()
  await open(owner)
  // The only column that could pass for a name holds a code. The preview can be opened all the
  // same; the refusal comes with the import.
  await openPreview(new File(['Food Code,Calories,Protein\n13-086,130,3'], 'foods.csv', { type: 'text/csv' }))
  await userEvent.click(screen.getByRole('button', { name: 'Import Now' }))
  await screen.findByText('Import failed')
  await screen.findByText(/No row has a name/)
})
