/*
 * Runs chartRange and axisTicks together, as ticks depend on the range's margin as well as on the
 * step, and checks the ticks for typical columns.
 */
import { expect, it } from 'vitest'
import { axisTicks, chartRange } from './chartAxis'
import type { ColumnKind, DailyDataColumn } from './columnRecords'

/**
 * The cast lets a case give only the fields that the two functions read; a function that reads
 * more needs them added here.
 */
const column = (kind: ColumnKind, more: Partial<DailyDataColumn> = {}) => ({ kind, ...more }) as DailyDataColumn

it.each([
  ['weights', column('number'), [85.9, 88.4], [86, 87, 88]],
  ['half cups', column('number'), [0.83, 1.5], [1, 1.5]],
  ['calories', column('nutrition'), [2003, 2229], [2000, 2100, 2200]],
  ['cardio', column('cardio'), [0, 148], [0, 60, 120]],
  ['sessions', column('strength'), [3, 4], [0, 1, 2, 3, 4]],
  ['percentages', column('bool'), [33, 100], [0, 25, 50, 75, 100]],
  ['a value that never moves', column('number'), [70, 70], [65, 70, 75]],
  ['a scale', column('scale', { scaleMax: 10 }), [6.5], [2, 4, 6, 8, 10]],
  ['ratings', column('post_workout'), [4.2], [1, 2, 3, 4, 5]],
])('the axis of %s names round values', (_, col, numbers, ticks) => {
  expect(axisTicks(col, chartRange(col, numbers))).toEqual(ticks)
})
