/*
 * Checks which plans plansForMain offers on 10 March 2026, with weeks from Monday. The plans have
 * no end date of their own, so whether one is over follows from its start and its four weeks.
 */
import { expect, test } from 'vitest'
import { type ClientPlanSummary, plansForMain } from './plans'

const plan = (id: string, start_date: string, more: Partial<ClientPlanSummary> = {}) =>
  ({ id, start_date, end_date: null, total_weeks: 4, status: 'active', is_main: false, ...more }) as ClientPlanSummary

const main = plan('main', '2026-03-02', { is_main: true })
const over = plan('over', '2026-01-05')
const next = plan('next', '2026-04-06')
const past = plan('past', '2026-01-05', { status: 'completed' })

// `main` runs until 29 March and `over` ended on 1 February. The first row drops `over` because
// `main` runs; the other two keep it, since a finished or a cardio plan doesn't count as running.
test.each([
  ['one that is over gives way to the running one', [main, over, next, past], ['next']],
  ['where none runs, it can be followed', [{ ...main, start_date: '2026-01-05' }, over], ['over']],
  ['a cardio program runs beside it', [{ ...main, is_cardio: true }, over], ['over']],
])('plans that can become the main one: %s', (_, plans, expected) => {
  expect(plansForMain(plans, '2026-03-10', 1).map(({ id }) => id)).toEqual(expected)
})
