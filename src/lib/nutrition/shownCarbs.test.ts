/*
 * Checks that carbohydrate is shown on the basis of the nutrition goal. One helper sends the same
 * goal and a food log through the three display functions and gathers the carbohydrate figures
 * they return, so a test can compare them side by side.
 */
import { expect, it } from 'vitest'
import type { EffectiveValue } from '@/lib/metrics/effectiveMetrics'
import type { CarbDisplayBasis } from '@/lib/settings/orgSettings'
import type { NutritionTarget, WeekStats } from '@/lib/training-log/statistics'
import { effectiveForDisplay, targetsForDisplay, weekStatsForDisplay } from './shownCarbs'

/**
 * Carbs are held without fibre here: 146 + 30 = 176 is what the 'us' basis should show.
 */
const goal: NutritionTarget = { calories: 2000, protein: 176, carbs: 146, fats: 79, fiber: 30 }
const logged: EffectiveValue = { value: 160, source: 'food_log', fiber: 24 }

const shownOn = (basis: CarbDisplayBasis, carbs: EffectiveValue) => {
  const day = { date: '2026-12-22', nutrition: goal }
  const change = { date: '2026-12-22', kind: 'nutrition' as const, from: null, to: goal }
  const weeks = [{ week_start: '2026-12-21', week_end: '2026-12-27', changes: [change] }]
  const targets = targetsForDisplay({ days: [day], weeks }, basis)
  // The logged carbs are a string on purpose: the figure has to become a number before fibre is
  // added.
  const stats = { carbs: '160', fiber: 24, carbs_target: 146, fiber_target: 30 } as WeekStats
  const [week] = weekStatsForDisplay([stats], basis)
  const effective = effectiveForDisplay(
    { days: [{ date: day.date, values: { 'sys-carbs': carbs } }], weeks: [] },
    basis,
  )
  const changedTo = targets.weeks[0]?.changes[0]?.to as NutritionTarget | undefined
  return {
    target: targets.days[0]?.nutrition?.carbs,
    changedTo: changedTo?.carbs,
    week: [week?.carbs, week?.carbs_target],
    day: effective.days[0]?.values['sys-carbs'],
  }
}

// On 'us' the fibre is added: 160 + 24 = 184 logged, 146 + 30 = 176 as the target. On 'eu' the
// amounts stay, though the week's '160' still comes back as a number.
it('carbohydrate is read on the basis on which the goal was typed', () => {
  expect(shownOn('us', logged)).toEqual({
    target: 176,
    changedTo: 176,
    week: [184, 176],
    day: { ...logged, value: 184 },
  })
  expect(shownOn('eu', logged)).toEqual({ target: 146, changedTo: 146, week: [160, 146], day: logged })
})

// The source is a correction, so 200 stays. `auto_value` came from the food log and becomes 160 +
// 24 = 184.
it('a corrected amount stays as it was typed; the logged one behind it gains its fibre', () => {
  const corrected = { value: 200, source: 'client_correction', auto_value: 160, auto_source: 'food_log', fiber: 24 }
  expect(shownOn('us', corrected).day).toEqual({ ...corrected, auto_value: 184 })
})
