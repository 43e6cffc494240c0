/*
 * Checks the way of a daily log from its stored form to editable items and back to fields, habits
 * and columns. Most tests read a small log with buildDailyLogItems and then look at the items or
 * at what would be stored again. They pin down which stored settings survive, how older keys are
 * merged or set apart, and how order is kept. The last two compare a list of questions with
 * templates and carry saved columns over to a changed list.
 */
import { expect, test } from 'vitest'
import {
  activeDailyLogKeys,
  applyStoredCatalogField,
  buildColumnOrder,
  buildDailyLogItems,
  type DailyLogField,
  type DailyLogItem,
  dailyLogHabits,
  dailyLogMetricFields,
  findMatchingTemplate,
  type Habit,
  makeFieldFilter,
  mergeColumnOrder,
  metricFieldFromCatalog,
  templateQuestionSummary,
} from './dailyLog'

const field = (key: string, more: Partial<DailyLogField> = {}) =>
  ({ key, label: key, input_type: 'number', unit: null, config: {}, ...more }) as DailyLogField
const habit = (key: string, more: Partial<Habit> = {}) => ({ key, name: key, input_mode: 'boolean', ...more }) as Habit
const log = (fields_json: DailyLogField[], habits_json: Habit[] = []) => ({ fields_json, habits_json })
/**
 * The items also hold the built-in questions that are off, which would otherwise fill these lists.
 */
const asked = (items: DailyLogItem[]) => items.filter((item) => item.enabled).map((item) => item.key)

test('two stored pressures are one question, and one question has two columns', () => {
  // Both halves map to sys-blood-pressure; the first switches the question on and the second is
  // skipped as already met.
  const items = buildDailyLogItems(log([field('sys-bp-systolic'), field('sys-bp-diastolic'), field('sys-steps')]))
  expect(asked(items)).toEqual(['sys-blood-pressure', 'sys-steps'])
  expect(dailyLogMetricFields(items)[0]).toMatchObject({ key: 'sys-blood-pressure', input_type: 'blood_pressure' })
  // The single question opens up into two columns again, and the daily note is added at the end.
  expect(buildColumnOrder(items).map((column) => column.label)).toEqual([
    'BP Systolic',
    'BP Diastolic',
    'Steps',
    'Daily Note',
  ])
})

test('sleep duration is worked out while both times are asked, and then stands last', () => {
  const keys = ['sys-sleep', 'sys-sleep-bedtime', 'sys-sleep-waketime', 'sys-steps']
  const items = buildDailyLogItems(log(keys.map((key, index) => metricFieldFromCatalog(key, index)!)))
  const stored = dailyLogMetricFields(items)
  // Duration was stored first but moves behind the three questions that are really asked, so its
  // index is 3.
  expect(stored.at(-1)).toMatchObject({ key: 'sys-sleep', order_index: 3, config: { auto_computed: true } })
  // The computed duration isn't counted, as the client doesn't answer it.
  expect(templateQuestionSummary(log(stored))).toBe('3 questions · Bedtime, Wake Time, Steps')

  // With one of the times gone the duration has to be asked itself: it returns to first place and
  // loses the mark.
  const withoutBedtime = items.filter((item) => item.key !== 'sys-sleep-bedtime')
  expect(dailyLogMetricFields(withoutBedtime)[0]!.config).not.toHaveProperty('auto_computed')
})

test('a built-in question keeps only what the coach may choose about it', () => {
  // Stored questions come before the built-in ones that are off, so the first item is the one just
  // read.
  const read = (stored: DailyLogField) => buildDailyLogItems(log([stored]))[0]!
  // The stored field has no unit and an empty config, so these values come from the catalog.
  expect(read(field('sys-nutrition-adherence'))).toMatchObject({
    input_type: 'number',
    unit: '%',
    config: { min: 0, max: 100, decimal_places: 0 },
  })
  // A percent sign means nothing for a yes/no answer, so a changed input type drops the unit.
  expect(read(field('sys-nutrition-adherence', { input_type: 'boolean' })).unit).toBeNull()
  // The coach's unit is kept, but the label is the catalog's. A unit that isn't offered, like
  // "stone" below, falls back to kg.
  expect(read(field('sys-weight', { unit: 'lb', label: 'Old name' }))).toMatchObject({ unit: 'lb', label: 'Weight' })
  expect(read(field('sys-weight', { unit: 'stone' })).unit).toBe('kg')
})

test('a stored "at most" survives the next save', () => {
  const steps = field('sys-steps', { goal_value: 8000, goal_operator: 'range', goal_max_value: 9000 })
  const [item] = buildDailyLogItems(log([steps]))
  expect(dailyLogMetricFields([item!])[0]).toMatchObject({
    goal_value: 8000,
    goal_operator: 'range',
    goal_max_value: 9000,
  })
  // A stored question without a goal adds nothing to the config.
  expect(applyStoredCatalogField(item!, { ...steps, goal_value: null }).config).toEqual(item!.config)
})

test('what is neither built in nor known by its key is of an older setup', () => {
  // One key of each sort: unknown, known through the library, and the coach's own. The stored
  // category "training" doesn't stop the last from being read as custom.
  const stored = log([field('mood-2021'), field('library-grip'), field('custom-1', { category: 'training' })])
  const libraryKeys = new Set(['library-grip'])
  const items = buildDailyLogItems(stored, { libraryKeys })
  expect(items.slice(0, 3).map((item) => item.category)).toEqual(['legacy', 'custom', 'custom'])
  // Older questions are still stored but move to the end, so mood-2021 goes from first to last.
  expect(dailyLogMetricFields(items).map((one) => one.key)).toEqual(['library-grip', 'custom-1', 'mood-2021'])
  expect(activeDailyLogKeys(items)).toEqual(['library-grip', 'custom-1'])
  // Here the older question is left out while reading, not just when the keys are listed.
  expect(asked(buildDailyLogItems(stored, { libraryKeys, dropLegacy: true }))).toEqual(['library-grip', 'custom-1'])
  expect(templateQuestionSummary(stored, libraryKeys)).toContain('2 questions')
})

test('questions and habits share one order', () => {
  // The habit without an order_index is placed last.
  const stored = log([field('sys-steps', { order_index: 2 })], [habit('h1', { order_index: 1 }), habit('unplaced')])
  const items = buildDailyLogItems(stored)
  expect(asked(items)).toEqual(['h1', 'sys-steps', 'unplaced'])
  // Numbering starts again at 0 across both kinds: the steps take 1, which is why the habits have
  // 0 and 2.
  expect(dailyLogHabits(items).map((one) => one.order_index)).toEqual([0, 2])
})

test('a template is recognised by its questions in their order', () => {
  // The two pressures count as one question, and "old" is passed over, so this template amounts to
  // blood pressure and steps.
  const pair = log([field('sys-bp-systolic'), field('sys-bp-diastolic'), field('old'), field('sys-steps')])
  const isLegacy = makeFieldFilter(new Set())
  expect(findMatchingTemplate(['sys-blood-pressure', 'sys-steps'], [log([]), pair], isLegacy)).toBe(pair)
  // The same questions in another order are no match.
  expect(findMatchingTemplate(['sys-steps', 'sys-blood-pressure'], [pair], isLegacy)).toBeNull()
})

test('columns of questions that stay keep their place, new ones follow', () => {
  const column = (key: string, order_index: number, visible = true) =>
    ({ key, label: key, source: 'metric', order_index, visible }) as const
  // Blood pressure is stored as two columns, although the list of earlier questions below names it
  // by its joint key.
  const stored = [column('sys-bp-systolic', 0), column('sys-steps', 4, false), column('sys-bp-diastolic', 5)]
  const merged = mergeColumnOrder(
    stored,
    [
      { key: 'sys-blood-pressure', kind: 'field' },
      { key: 'sys-steps', kind: 'field' },
    ],
    [
      { key: 'sys-steps', label: 'Steps', kind: 'field' },
      { key: 'h1', label: 'Stretch', kind: 'habit' },
    ],
  )
  // Both pressure columns go with their question. Steps keep their index 4 and stay hidden; the
  // new habit continues from there with 5, and the daily note follows with 6.
  expect(merged).toEqual([
    stored[1],
    { key: 'h1', label: 'Stretch', source: 'habit', order_index: 5, visible: true },
    { key: 'sys-daily-note', label: 'Daily Note', source: 'metric', order_index: 6, visible: true },
  ])
})
