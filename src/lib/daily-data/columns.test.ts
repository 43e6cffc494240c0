/*
 * Checks how questions, habits and metrics turn into columns of the Daily Data table, and how a
 * stored layout arranges them. The first group builds fields from the catalog or by hand, passes
 * them through the column functions and looks at order, labels, units, goals and tones. The second
 * group works on one small layout with one-letter keys that belong to no real column, so that an
 * order can be read as a short string. Its tests share that layout, so the functions under test
 * must return changed copies and leave it alone.
 */
import { describe, expect, test } from 'vitest'
import {
  buildDailyDataColumns,
  columnsOfField,
  convertUnit,
  deltaColorClass,
  displayUnit,
  fieldGoal,
  metricDirection,
  shortColumnLabel,
} from './columns'
import { type DailyLogField, type Habit, metricFieldFromCatalog } from './dailyLog'
import {
  buildColumnGroups,
  buildDefaultColumnLayout,
  type DailyDataLayout,
  moveColumn,
  moveGroupBefore,
  moveGroupBy,
  normalizeColumnLayout,
  parseColumnLayout,
  reorderColumnInGroup,
  swapColumnWithNeighbour,
  toggleColumnsHidden,
} from './layout'
import { scaleTone } from './tones'

/**
 * The index becomes order_index, so columns come out in the order of the arguments. A key outside
 * the catalog would give null here in spite of the assertion.
 */
const ask = (...keys: string[]) => keys.map((key, index) => metricFieldFromCatalog(key, index)!)
/**
 * Fields made here share the key custom-1, which suits the test of duplicates; a test that needs
 * several columns has to set other keys.
 */
const own = (more: Partial<DailyLogField>) => ({ key: 'custom-1', label: 'Own', config: {}, ...more }) as DailyLogField

describe('columns', () => {
  test('the cycle follows the period question, or else the questions and habits', () => {
    const keysWith = (fields: DailyLogField[], cycle: boolean) =>
      buildDailyDataColumns({ fields, habits: [], cycle }).map((column) => column.key)
    // The period question stands at index 0, so the cycle columns are inserted at index 1 and push
    // the steps back.
    expect(keysWith(ask('sys-period-start', 'sys-steps'), true).slice(0, 4)).toEqual([
      'sys-period-start',
      'sys-cycle-day',
      'sys-cycle-phase',
      'sys-steps',
    ])
    // Without a period question the cycle comes after what is asked, yet still before the columns
    // of the logs.
    expect(keysWith(ask('sys-steps'), true).slice(0, 3)).toEqual(['sys-steps', 'sys-cycle-day', 'sys-cycle-phase'])
    expect(keysWith(ask('sys-steps'), false)).not.toContain('sys-cycle-day')
  })

  test('of two questions with one key the first in order has the column', () => {
    // Given out of order: sorting by order_index has to happen before duplicates are dropped, or
    // "Second" would win.
    const fields = [own({ label: 'Second', order_index: 2 }), own({ label: 'First', order_index: 1 })]
    expect(buildDailyDataColumns({ fields, habits: null })[0]!.label).toBe('First')
  })

  test('a choice is ordered when every answer has a number, except the bowel movement', () => {
    const options = [
      { value: 'a', label: 'A', numeric_value: 1 },
      { value: 'b', label: 'B', numeric_value: 2 },
    ]
    const isOrdered = (field: DailyLogField) => columnsOfField(field)[0]!.ordered
    expect(isOrdered(own({ input_type: 'select', config: { options } }))).toBe(true)
    // A single answer without numeric_value is enough to make the whole choice unordered.
    expect(
      isOrdered(own({ input_type: 'select', config: { options: [...options, { value: 'c', label: 'C' }] } })),
    ).toBe(false)
    expect(isOrdered(ask('sys-bowel-movement')[0]!)).toBe(false)
  })

  test('litres keep their tenths, also of a habit', () => {
    // "L" is a unit with tenths, hence one decimal. A habit stores no operator with its goal, so
    // 2.5 is read as "at least".
    const water = { key: 'h', name: 'Water', input_mode: 'numeric', goal_unit: 'L', goal_value: 2.5 } as Habit
    expect(buildDailyDataColumns({ fields: [], habits: [water] })[0]).toMatchObject({
      decimals: 1,
      goal: { op: 'gte', value: 2.5 },
    })
  })

  // "How many hours" is exactly 14 characters, the longest cut. "Time spent in" would fit too, but
  // loses its trailing stop word, just as "Stretching /" loses a word without letters. A long
  // first word is kept whole, and a label of nothing but punctuation falls back to the key.
  test.each([
    ['How many hours did you spend outside today?', 'How many hours'],
    ['Time spent in the sun', 'Time spent'],
    ['Σωματικήδραστηριότητα σήμερα', 'Σωματικήδραστηριότητα'],
    ['Coffee today?', 'Coffee today'],
    ['Κοιμήθηκες καλά;', 'Κοιμήθηκες καλά'],
    ['Stretching / Mobility', 'Stretching'],
    ['?!', 'custom-1'],
  ])('%s is titled %s', (label, short) => expect(shortColumnLabel('custom-1', label)).toBe(short))

  test('of their own metric a coach may have said that a lower value is the better one', () => {
    const fields = ['custom-bloating', 'custom-other'].map((key) => ({ ...own({ input_type: 'scale' }), key }))
    const metrics = [{ key: 'custom-bloating', is_inverted: true }, { key: 'custom-other' }]
    const columns = buildDailyDataColumns({ fields, habits: [], metrics })
    // The slice leaves out the log columns that follow. A metric without is_inverted keeps the
    // direction that its key gives.
    expect(columns.slice(0, 2).map(({ direction }) => direction)).toEqual(['down', 'neutral'])
  })

  test('what a coach calls good or bad is judged in the unit in which the client is asked', () => {
    const fields = [{ ...own({ input_type: 'number' }), key: 'sys-water', unit: 'ml' }]
    // The client answers in ml, so the good range of 2 to 3.5 L has to become 2000 to 3500 ml
    // before 2500 can count as good.
    const water = { key: 'sys-water', unit: 'L', range_good_min: 2, range_good_max: 3.5, range_bad_min: 0 }
    const calories = { key: 'sys-calories', unit: 'kcal', range_bad_min: 0, range_bad_max: 1200 }
    const columns = buildDailyDataColumns({ fields, habits: [], metrics: [water, calories] })
    const toneOf = (key: string, value: number) => scaleTone(value, columns.find((one) => one.key === key)!.ranges)
    expect([2500, 1000].map((value) => toneOf('sys-water', value))).toEqual(['good', 'moderate'])
    // Those that nobody is asked, since the food log says them.
    expect(toneOf('auto_calories', 1100)).toBe('bad')
  })

  test('units, directions and goals', () => {
    expect(['Hours', 'steps', ' kcal ', ''].map(displayUnit)).toEqual(['h', null, 'kcal', null])
    expect(['sys-stress', 'sys-training-rpe', 'sys-weight'].map(metricDirection)).toEqual(['down', 'up', 'neutral'])
    // A fall is good news where lower is better, so the colour depends on sign and direction
    // together.
    expect(deltaColorClass(-1.2, 'down')).toBe('text-success')
    expect(deltaColorClass(0, 'up')).toBe('text-muted-foreground')
    expect(convertUnit(10, 'lbs', 'kg')).toBeCloseTo(4.5359237)
    // Units without a known conversion leave the number as it is.
    expect(convertUnit(10, 'kg', 'mg')).toBe(10)
    expect(fieldGoal(own({ goal_value: '8000' as never }))).toEqual({ op: 'gte', value: 8000 })
    expect(fieldGoal(own({ goal_value: 'many' as never }))).toBeUndefined()
    // A range without its upper end can't be checked as one and is read as "at least 5".
    expect(fieldGoal(own({ goal_value: 5, goal_operator: 'range' }))).toEqual({ op: 'gte', value: 5 })
  })
})

describe('layout', () => {
  // Column b starts out hidden, which the toggle tests below rely on.
  const layout: DailyDataLayout = {
    v: 1,
    groups: [
      { key: 'body', columns: ['a', 'b', 'c', 'd'] },
      { key: 'sleep', columns: ['e'] },
    ],
    hidden: ['b'],
  }
  const bodyOf = (changed: DailyDataLayout | null) => changed?.groups[0]?.columns.join('')

  test('is read from whatever is stored', () => {
    // Wrong parts are dropped one by one: the number 3 among the columns, the group "x", the text
    // in hidden and the unknown property. The version comes out as 1.
    expect(
      parseColumnLayout({ v: 2, groups: [{ key: 'body', columns: ['a', 3] }, 'x'], hidden: 'no', more: 1 }),
    ).toEqual({
      v: 1,
      groups: [{ key: 'body', columns: ['a'] }],
      hidden: [],
    })
    // Without a list of groups there is nothing to keep, and the result is null instead of an
    // empty layout.
    for (const value of [null, 'text', {}, { groups: {} }]) expect(parseColumnLayout(value)).toBeNull()
  })

  test('finds a place for columns that it does not name, and keeps those that are gone', () => {
    const columns = buildDailyDataColumns({ fields: ask('sys-steps', 'sys-weight'), habits: [] })
    // The steps are saved under "mine" instead of their own group, and the weight is named
    // nowhere.
    const saved = { ...layout, groups: [...layout.groups, { key: 'mine', columns: ['sys-steps'] }] }
    const normal = normalizeColumnLayout(saved, columns)
    // The weight is added at the end of its group. The keys a to d stay although no column has
    // them, so their places aren't lost.
    expect(normal.groups[0]!.columns).toEqual(['a', 'b', 'c', 'd', 'sys-weight'])
    // Columns new to the layout join the hidden ones if they start out hidden.
    expect(normal.hidden).toEqual(['b', 'auto_compliance_pct', 'auto_post_workout_pump'])
    const groups = buildColumnGroups(normal, columns)
    // "mine" is last in COLUMN_GROUP_ORDER but third here, because the saved order of groups wins.
    expect(groups.map((group) => group.key).slice(0, 3)).toEqual(['body', 'sleep', 'mine'])
    expect(groups[0]!.columns.map((column) => column.key)).toEqual(['sys-weight'])
    expect(groups.find((group) => group.key === 'training')!.visible).toHaveLength(6)
    expect(buildDefaultColumnLayout(columns).groups).toHaveLength(8)
  })

  test('a change that changes nothing returns the very layout', () => {
    const unchanged = [
      moveColumn(layout, 'a', { type: 'before', key: 'a' }),
      moveColumn(layout, 'a', { type: 'end', group: 'nowhere' }),
      moveColumn(layout, 'a', { type: 'after', key: 'nobody' }),
      swapColumnWithNeighbour(layout, 'a', -1),
      moveGroupBy(layout, 'body', -1),
      moveGroupBy(layout, 'sleep', 1),
      moveGroupBefore(layout, 'body', 'body'),
    ]
    // toBe compares identity, so an equal copy would fail: a caller can tell by reference that
    // nothing changed.
    for (const result of unchanged) expect(result).toBe(layout)
    // The two columns are in different groups, which this function answers with null, not with the
    // same layout.
    expect(reorderColumnInGroup(layout, 'a', 'e')).toBeNull()
  })

  test('columns move within and between groups', () => {
    // The moved column takes the place of its target: moving forward, a lands behind c; moving
    // back, d lands before b.
    expect(bodyOf(reorderColumnInGroup(layout, 'a', 'c'))).toBe('bcad')
    expect(bodyOf(reorderColumnInGroup(layout, 'd', 'b'))).toBe('adbc')
    expect(moveColumn(layout, 'a', { type: 'after', key: 'e' }).groups[1]!.columns).toEqual(['e', 'a'])
    // One hidden column among those named is enough to show them all; they are hidden together
    // when none of them was.
    expect(toggleColumnsHidden(layout, ['a', 'b']).hidden).toEqual([])
    expect(toggleColumnsHidden(layout, ['c', 'd']).hidden).toEqual(['b', 'c', 'd'])
    expect(layout.hidden).toEqual(['b'])
  })
})
