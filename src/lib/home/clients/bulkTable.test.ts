/*
 * Exercises the functions that edit the table of new clients: a choice or a group set for all
 * rows, a row added, a row removed. The tests begin with a fresh table of three rows and hand each
 * returned table to the next call, since a change comes back as a new table and the one passed in
 * stays as it was.
 */
import { expect, test } from 'vitest'
import { newBulkTable, withChoiceForAll, withGroupForAll, withNewRow, withoutRow, withRow } from './bulkTable'

/**
 * Stands for the case in which no row's client exists yet, so a change for all reaches each row.
 */
const nobody = new Set<string>()

test('a choice for all reaches every row but those whose clients exist; taken back, it stays in the rows', () => {
  const table = newBulkTable()
  const [added, ...open] = table.rows
  const chosen = withChoiceForAll(table, new Set([added!.id]), 'checkInDay', 'Friday')
  expect(chosen.rows.map((row) => row.checkInDay)).toEqual(['Monday', ...open.map(() => 'Friday')])
  const cleared = withChoiceForAll(chosen, nobody, 'checkInDay', null)
  expect(cleared.common.checkInDay).toBeUndefined()
  expect(cleared.rows).toBe(chosen.rows)

  // Null is a real choice for the form, so it overwrites the rows, while a null day above left
  // them alone.
  const withForm = withChoiceForAll(table, nobody, 'checkInFormId', 'weekly')
  expect(withChoiceForAll(withForm, nobody, 'checkInFormId', null).rows[0]!.checkInFormId).toBeNull()
})

test('a row that is added takes what was chosen for all', () => {
  const withForm = withChoiceForAll(newBulkTable(), nobody, 'checkInFormId', 'weekly')
  const { rows } = withNewRow(withGroupForAll(withForm, nobody, 'runners', true))
  const added = rows.at(-1)!
  expect([added.fullName, added.checkInFormId, added.checkInDay]).toEqual(['', 'weekly', 'Monday'])
  expect([...added.selectedGroupIds]).toEqual(['runners'])
})

test('a group for all joins the groups that a row has already', () => {
  const table = newBulkTable()
  const [first] = table.rows
  const own = withRow(table, first!.id, { selectedGroupIds: new Set(['own']) })
  const both = withGroupForAll(own, nobody, 'new', true)
  expect([...both.rows[0]!.selectedGroupIds]).toEqual(['own', 'new'])
  expect([...withGroupForAll(both, nobody, 'new', false).rows[0]!.selectedGroupIds]).toEqual(['own'])
})

test('the last row can’t be removed', () => {
  const table = newBulkTable()
  // The first two rows go; the third removal is refused, as one row has to remain.
  const left = table.rows.reduce((rest, row) => withoutRow(rest, row.id), table)
  expect(left.rows).toEqual([table.rows[2]])
})
