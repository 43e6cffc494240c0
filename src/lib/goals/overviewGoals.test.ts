/*
 * Runs measureGoal over a table of kilogram goals and compares both the current value and the
 * progress it returns. Each row gives a title, the start, the target, the entries, and then the
 * two expected results.
 */
import { expect, test } from 'vitest'
import { measureGoal } from './overviewGoals'

const weighed = (...values: [day: string, kg: number][]) =>
  values.map(([recorded_date, value]) => ({ metric_key: 'sys-weight', recorded_date, value, unit: 'kg' }))

// The last row has no start, so its oldest entry, 80, becomes the start: (76 - 80) / (70 - 80) is
// 40 percent.
test.each([
  ['a falling target counts like a rising one', 80, 70, weighed(['2026-03-09', 75], ['2026-03-02', 79]), 75, 50],
  ['past the target it is reached', 80, 70, weighed(['2026-03-09', 65]), 65, 100],
  ['the wrong way is no progress', 80, 70, weighed(['2026-03-09', 85]), 85, 0],
  ['a weight to hold is reached while it is held', 90, 90, weighed(['2026-03-09', 90.6]), 90.6, 100],
  ['and lost once it is not', 90, 90, weighed(['2026-03-09', 92.5], ['2026-03-02', 90]), 92.5, 0],
  ['without any value nothing is known', null, 70, [], null, null],
  ['set before the first weigh-in, it starts there', null, 70, weighed(['2026-03-09', 76], ['2026-03-02', 80]), 76, 40],
])('%s', (_title, start_value, target_value, entries, current, progress) => {
  expect(measureGoal({ goal_type: 'metric', unit: 'kg', start_value, target_value }, entries)).toEqual({
    current,
    progress,
  })
})
