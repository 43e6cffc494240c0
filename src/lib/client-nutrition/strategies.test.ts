/*
 * Checks the rules for diet strategies: which days they hold, how a coach's form becomes stored
 * rows and numbers and back, and what the client eats on those days. The cases call the functions
 * directly and compare whole results or the exact English sentences, so a change of wording fails
 * here too. Dates are fixed through one shared calendar whose first day is a Monday, which is why
 * weekday numbers and June dates can be matched by hand. Small builders make rows, forms, days and
 * plans with just the fields a case needs, often cast to the full type.
 */
import { describe, expect, it, test } from 'vitest'
import type { IsoDay } from '@/lib/base/dates'
import type { PlanContentDay } from '@/lib/nutrition/planContent'
import type { ClientNutritionPlan } from './plans'
import { type DietStrategy, type DietStrategyType, type StrategyScheduleRow, strategyForDay } from './strategies'
import {
  autoStrategyMacros,
  blankStrategyForm,
  formDaysSummary,
  formStrategyDays,
  type StrategyFormState,
  type StrategyGoal,
  scheduleRowsFromForm,
  strategyConflictWarning,
  strategyNumbers,
  strategyToForm,
} from './strategyForm'
import {
  mealPlanHint,
  mealPlanOptions,
  strategyEats,
  strategyMealPlanLine,
  strategyPlansOf,
  withCopiedDay,
} from './strategyMeals'
import {
  breakDaysOf,
  breaksFollowing,
  expandStrategySchedule,
  hasStrategyDay,
  sortStrategies,
  strategiesGoingOn,
  strategyScheduleSummary,
} from './strategySchedule'

// Monday, 1 June 2026; the phase ends four weeks later.
const calendar = { today: '2026-06-01', horizon: '2027-06-01', phaseEnd: '2026-06-28' }
const on = (scheduled_date: IsoDay) => ({ scheduled_date, is_recurring: false })
/**
 * Weekdays count from Monday 0, so 2 is Wednesday and 5 is Saturday. With `ends_on` null the row
 * has no end, which several cases below rely on.
 */
const every = (weekday: number, starts_on: IsoDay, ends_on: IsoDay | null = null) => ({
  scheduled_date: null,
  is_recurring: true,
  recurring_day_of_week: weekday,
  starts_on,
  ends_on,
})
/**
 * The zero in front matters: dates are compared as text, and "2026-06-3" would sort after
 * "2026-06-10". The order of the arguments is kept, so cases can pass days unsorted on purpose.
 */
const june = (...days: number[]) => days.map((day) => `2026-06-${String(day).padStart(2, '0')}`)
/**
 * The blank form takes its defaults from the calendar, so a case that names no start begins on 1
 * June, and a recurrence ends with the phase unless `until` is changed.
 */
const form = (type: DietStrategyType, changes: Partial<StrategyFormState>) => ({
  ...blankStrategyForm(type, calendar),
  ...changes,
})

describe('the days of a strategy', () => {
  it('are followed to the horizon or to their end, single ones whatever the horizon', () => {
    // Wednesdays from 1 June are the 3rd, 10th and 17th; the 24th lies beyond the horizon of 20
    // June. The single date in 2029 is far past it and is still kept.
    const open = expandStrategySchedule([every(2, '2026-06-01'), on('2029-01-01')], '2026-06-20')
    expect(open).toEqual({ dates: [...june(3, 10, 17), '2029-01-01'], isOpen: true })
    // The end day itself counts: 10 June is a Wednesday and stays in. As the row ends by itself,
    // the result isn't open, although the horizon is months later.
    expect(expandStrategySchedule([every(2, '2026-06-01', '2026-06-10')], '2026-12-31')).toEqual({
      dates: june(3, 10),
      isOpen: false,
    })
  })

  it('belong to the strategy that was scheduled last', () => {
    const row = (id: string, created_at: string, days: object) => ({ id, strategy_id: id, created_at, ...days })
    // 6 June is a Saturday, so both rows hold it. The later one stands first in the list, which
    // shows that `created_at` decides and not the position.
    const rows = [row('b', '2', on('2026-06-06')), row('a', '1', every(5, '2026-06-01', '2026-06-06'))]
    expect(strategyForDay(rows as StrategyScheduleRow[], '2026-06-06', 5)?.id).toBe('b')
    // A week later neither holds: the single date is another day, and the weekly row ended on 6
    // June.
    expect(strategyForDay(rows as StrategyScheduleRow[], '2026-06-13', 5)).toBeUndefined()
  })

  // Starts are moved to the first day that really falls: from Tuesday 2 June, Mondays and
  // Thursdays begin on the 4th. Only an end equal to the phase's, the 28th, is marked as such. Of
  // single days two are written out and the rest counted, and the 8 days of a break come to 2
  // weeks because a begun week counts whole.
  test.each<[DietStrategyType, ReturnType<typeof on | typeof every>[], string]>([
    ['refeed', [every(3, '2026-06-02'), every(0, '2026-06-02')], 'Every Mon, Thu · from 4 Jun, no end'],
    ['refeed', [every(0, '2026-06-01', '2026-06-28')], 'Every Mon · 1 Jun – 28 Jun (end of phase)'],
    ['refeed', [every(0, '2026-06-01', '2026-06-29')], 'Every Mon · 1 Jun – 29 Jun'],
    ['off_plan', june(4, 1).map(on), 'Mon 1 Jun, Thu 4 Jun'],
    ['off_plan', june(1, 4, 5, 6, 7).map(on), 'Mon 1 Jun, Thu 4 Jun +3 more'],
    ['diet_break', june(1, 2, 3, 4, 5, 6, 7, 8).map(on), '1 Jun – 8 Jun · 2 weeks'],
    ['refeed', [], 'No days'],
  ])('of a %s in one line', (kind, rows, summary) => {
    expect(strategyScheduleSummary(kind, rows, calendar)).toBe(summary)
  })

  it('name the diet breaks that still need a plan', () => {
    const rowOf = (scheduled_date: string, name: string, override_plan_id = 'plan') =>
      ({ scheduled_date, nutrition_diet_strategies: { name, override_plan_id } }) as StrategyScheduleRow
    const rows = [rowOf('2026-06-09', 'May'), rowOf('2026-06-10', 'June'), rowOf('2026-06-11', 'June')]
    // May's only day is over by the 10th, June's two rows give its name once, and the last row
    // follows a different plan.
    expect(breaksFollowing('plan', [...rows, rowOf('2026-06-12', 'Other', 'other')], '2026-06-10')).toEqual(['June'])
    const daysFrom = (today: IsoDay) => breakDaysOf('plan', rows, today)
    // The days of both breaks are read as one stretch: before it both ends are given, from its
    // first day on just the last, and after it nothing.
    expect(['2026-06-08', '2026-06-09', '2026-06-12'].map(daysFrom)).toEqual(['9 Jun – 11 Jun', 'until 11 Jun', null])
  })

  it('sort the list: what is over apart, what has no day last', () => {
    const strategy = (name: string, dates: IsoDay[], isOpen = false) => ({ name, dates, isOpen })
    // The weekly one has a day in January, but also 2 June, so it isn't over. The one without days
    // is listed first here to show that it is moved to the end.
    const list = [
      strategy('none', []),
      strategy('later', june(20)),
      strategy('over', ['2026-05-30']),
      strategy('weekly', ['2026-01-06', ...june(2)], true),
    ]
    const { coming, past } = sortStrategies(list, calendar.today)
    expect([coming, past].map((group) => group.map(({ name }) => name))).toEqual([
      ['weekly', 'later', 'none'],
      ['over'],
    ])
  })
})

describe('the form', () => {
  // Mondays from Tuesday 2 June are the 8th, 15th and 22nd, since the 29th falls after the phase.
  // The last two cases give a hint in place of days: one has no weekday yet, the other starts
  // after its own end.
  test.each<[StrategyFormState, string]>([
    [form('diet_break', { start: '2026-06-01' }), '14 days · Mon 1 Jun – Sun 14 Jun'],
    [form('refeed', { picked: june(10, 3) }), '2 days · Wed 3 Jun, Wed 10 Jun'],
    [form('refeed', { repeat: true, wdays: [0], start: '2026-06-02' }), '3 days · Mon 8 Jun, Mon 15 Jun, Mon 22 Jun'],
    [form('refeed', { repeat: true, wdays: [3, 0], until: 'none' }), 'Every Mon, Thu from 1 Jun, no end'],
    [form('refeed', { repeat: true, start: '2026-06-02' }), 'Pick the first day, then the weekdays.'],
    [form('refeed', { repeat: true, wdays: [0], start: '2026-07-01' }), 'The recurrence ends before its first day.'],
  ])('says what its days come to', (state, summary) => {
    const { days = '', text } = formDaysSummary(state, formStrategyDays(state, calendar), calendar)
    expect(days + text).toBe(summary)
  })

  it('does not end a recurrence with a phase that is over', () => {
    expect(blankStrategyForm('refeed', { today: '2026-07-01', phaseEnd: '2026-06-28' }).until).toBe('none')
    // Here `until` is forced to the phase although the start is later. The rows would run from 1
    // July to 28 June, so they must count as holding no day.
    const overrun = form('refeed', { repeat: true, wdays: [0], start: '2026-07-01', until: 'phase' })
    expect(hasStrategyDay(scheduleRowsFromForm(overrun, calendar))).toBe(false)
  })

  it('warns of days to come that others hold', () => {
    // Both hold 6 June, and Break also holds 30 May, which is before today. The warning names
    // Weekend, and a clash on a past day alone gives null.
    const others = [
      { name: 'Weekend', dates: june(6, 13, 20) },
      { name: 'Break', dates: ['2026-05-30', ...june(6)] },
    ]
    expect(strategyConflictWarning(['2026-05-30', ...june(6, 7)], others, calendar.today)).toBe(
      'Sat 6 Jun already has Weekend. On that day this one counts.',
    )
    expect(strategyConflictWarning(june(6, 13, 20), others, calendar.today)).toBe(
      'Sat 6 Jun (and 2 more days) already has Weekend. On those days this one counts.',
    )
    expect(strategyConflictWarning(['2026-05-30'], others, calendar.today)).toBeNull()
  })
})

describe('the numbers', () => {
  const values = { calories: 2400, protein: 180, carbs: 220, fats: 70, fiber: 30 }
  // The carbohydrate shown includes fibre, the stored one doesn't: 220 + 30 = 250.
  const goal: StrategyGoal = { values, shownCarbs: 250, tolerancePct: 5, basis: 'us' }

  it('turn every calorie beside the goal into carbohydrate, and are stored without fibre', () => {
    // 400 kcal above the goal at 4 kcal a gram are 100 g, so 250 becomes 350. At 1,000 kcal the
    // sum would be 250 - 350 = -100, which is held at 0. Stored without the 30 g of fibre, 350
    // becomes 320.
    expect(autoStrategyMacros(2800, goal)).toEqual({ protein: 180, carbs: 350, fats: 70 })
    expect(autoStrategyMacros(1000, goal).carbs).toBe(0)
    expect(strategyNumbers(form('refeed', { kcal: 2800 }), goal)).toEqual({
      calories: 2800,
      protein: 180,
      carbs: 320,
      fats: 70,
    })
  })

  it('hold only what the goal sets', () => {
    // A goal of 0 counts as unset just like null, so the typed 300 g and 60 g are dropped. Null is
    // what lets `adjustedGoal` fall back to the goal's number.
    const sparse = { ...goal, values: { ...values, carbs: null, fats: 0 }, shownCarbs: null }
    const typed = form('refeed', { kcal: 2800, macOpen: true, macP: 200, macC: 300, macF: 60 })
    expect(strategyNumbers(typed, sparse)).toEqual({ calories: 2800, protein: 200, carbs: null, fats: null })
    expect(strategyNumbers(form('off_plan', {}), goal)).toEqual({
      calories: null,
      protein: null,
      carbs: null,
      fats: null,
    })
  })

  it('open again as they were typed', () => {
    const stored = (protein: number) =>
      ({
        strategy_type: 'refeed',
        name: 'Refeed',
        notes: null,
        calories: 2800,
        protein,
        carbs: 320,
        fats: 70,
      }) as DietStrategy
    // The stored 320 g plus 30 g of fibre are the 350 g that 2,800 kcal give by themselves, so the
    // macros stay closed. With 200 g of protein they differ and open. A name that is just the
    // kind's label comes back empty.
    expect(strategyToForm(stored(180), [on('2026-06-06')], calendar, goal)).toMatchObject({
      name: '',
      kcal: 2800,
      macOpen: false,
      picked: june(6),
    })
    const rows = [every(4, '2026-06-01', '2026-06-28'), every(0, '2026-06-01', '2026-06-28')]
    expect(strategyToForm(stored(200), rows, calendar, goal)).toMatchObject({
      macOpen: true,
      macP: 200,
      macC: 350,
      macF: 70,
      repeat: true,
      wdays: [0, 4],
      until: 'phase',
    })
  })
})

describe('what the client eats', () => {
  const day = (id: string, name: string, calories: number, more: Partial<PlanContentDay> = {}) => {
    const ingredients = [{ calories }]
    const meals = [{ id: 'm', name: 'Lunch', options: [{ id: 'o', label: 'A', ingredients }] }]
    return { id, name, meals, ...more } as unknown as PlanContentDay
  }
  const planOf = (days: PlanContentDay[], more: Partial<ClientNutritionPlan> = {}) =>
    ({
      id: 'main',
      name: 'Cut',
      plan_type: 'structured',
      status: 'active',
      is_main: true,
      content_json: { days },
      ...more,
    }) as ClientNutritionPlan
  const training = day('t', 'Training day · high', 2900)

  it('is offered by what the plan holds', () => {
    const labels = (type: DietStrategyType, plans: ClientNutritionPlan[]) =>
      mealPlanOptions(form(type, {}), strategyPlansOf(plans), null).flatMap(({ options }) =>
        options.map(({ label }) => label),
      )
    // With a single day the usual choice names it in brackets; with two, each day becomes a choice
    // of its own. The part after the dot is left out of a copy's label.
    expect(labels('refeed', [planOf([training])])).toEqual([
      'Cut, as usual (Training day · high · 2,900 kcal)',
      'A copy of Training day to edit',
    ])
    expect(labels('refeed', [planOf([training, day('r', 'Rest day', 2000)])])).toEqual([
      ...['Cut, as usual', 'Training day · high · 2,900 kcal', 'Rest day · 2,000 kcal'],
      ...['A copy of Training day', 'A copy of Rest day'],
    ])
    const other = planOf([], { id: 'other', name: 'Holiday', is_main: false, plan_type: 'text' })
    expect(labels('diet_break', [planOf([training]), other])).toEqual([
      'Cut, as usual',
      'A copy of Cut to edit',
      'Holiday',
    ])
    expect(labels('off_plan', [planOf([training])])).toEqual([])
  })

  // 5% of 3,000 is 150, so anything from 2,850 fits and 2,900 does. For 3,400 the lower bound is
  // 3,230, and the gap is told in full: 500.
  test.each([
    [3000, 'Training day has 2,900 kcal, within ±5% of 3,000.', true],
    [3400, 'Training day has 2,900 kcal, 500 under 3,400. A copy lets you change its meals.', false],
  ])('is compared with %i kcal', (kcal, text, fits) => {
    const context = { plans: strategyPlansOf([planOf([training])]), edited: null, dates: [], tolerancePct: 5 }
    expect(mealPlanHint(form('refeed', { kcal }), context)).toEqual({ text, fits })
  })

  it('of a break is named as a copy of the main plan only while it is one', () => {
    const own = { strategy_type: 'diet_break', owns_plan_copy: true, override_plan_id: 'copy' } as DietStrategy
    const copy = planOf([], { id: 'copy', name: 'Diet Break - Cut', is_main: false, plan_category: 'override' })
    // The copy's name ends in the main plan's name only in the first case. Once the main plan is
    // called Bulk, the line shows the copy's own name.
    const lineWith = (name: string) => strategyMealPlanLine(own, strategyPlansOf([planOf([], { name }), copy]))
    expect(['Cut', 'Bulk'].map(lineWith)).toEqual(['Meal plan: a copy of Cut', 'Meal plan: Diet Break - Cut'])
  })

  it('may be a copy of a day, which knows its source and counts for no average', () => {
    const strategy = { id: 's', name: 'Refeed', strategy_type: 'refeed' as const }
    const days = withCopiedDay([training], 't', { id: 'copy', strategy })
    expect(days[1]).toMatchObject({
      id: 'copy',
      name: 'Refeed',
      strategyId: 's',
      copiedFrom: 'Training day',
      copiedFromId: 't',
      meals: training.meals,
    })
    // A second call with the same id returns the very same array, so repeating it adds no second
    // copy.
    expect(withCopiedDay(days, 't', { id: 'copy', strategy })).toBe(days)
    expect(strategyPlansOf([planOf(days)]).regularDays).toEqual([training])

    const stored = { ...strategy, plan_day_id: 'copy', owns_plan_copy: true } as DietStrategy
    // The answer depends on which days are left: copy and source give the source's id, the copy
    // without its source is `kept`, and without the copy the client eats as usual.
    expect(strategyEats(stored, days)).toBe('copy:t')
    expect(strategyEats(stored, days.slice(1))).toBe('kept')
    expect(strategyEats(stored, [training])).toBe('usual')
  })
})

test('what goes on beyond a goal or phase is named with its numbers, but not what ends with the phase', () => {
  const strategy = (id: string, strategy_type: DietStrategyType, calories: number | null) => (row: object) =>
    ({ ...row, strategy_id: id, nutrition_diet_strategies: { id, strategy_type, calories } }) as StrategyScheduleRow
  // Three of these must not show up with the phase's end given: the Sundays that stop on 28 June,
  // the off-plan day without calories, and the row marked as past. The weekly row from Wednesday 1
  // July is announced from its first Monday, the 6th.
  const rows = [
    ...[every(5, '2026-05-02'), every(2, '2026-05-02')].map(strategy('a', 'refeed', 2600)),
    ...june(8, 9, 10)
      .map(on)
      .map(strategy('b', 'diet_break', 2800)),
    ...[on('2026-06-12')].map(strategy('c', 'refeed', 2500)),
    ...june(13, 20)
      .map(on)
      .map(strategy('g', 'refeed', 2400)),
    ...june(22, 23, 24)
      .map(on)
      .map(strategy('h', 'diet_break', 2300)),
    ...[every(0, '2026-07-01')].map(strategy('i', 'refeed', 2200)),
    ...[every(6, '2026-05-02', '2026-06-28')].map(strategy('d', 'refeed', 2700)),
    ...[on('2026-06-13')].map(strategy('e', 'off_plan', null)),
    { ...strategy('f', 'refeed', 2900)(on('2026-06-20')), is_past: true },
  ]
  const lines = (phaseEnd: IsoDay | null) => strategiesGoingOn(rows, '2026-06-09', phaseEnd)
  const others = [
    'Refeed on Wednesdays, Saturdays: 2,600 kcal in place of the goal',
    'Diet Break until 10 Jun: 2,800 kcal in place of the goal',
    'Refeed on 12 Jun: 2,500 kcal in place of the goal',
    'Refeed on 13 Jun, 20 Jun: 2,400 kcal in place of the goal',
    'Diet Break 22 Jun – 24 Jun: 2,300 kcal in place of the goal',
    'Refeed on Mondays from 6 Jul: 2,200 kcal in place of the goal',
  ]
  expect(lines('2026-06-28')).toEqual(others)
  // Without a phase end there is nothing for the Sundays to end with, so they are named as well.
  expect(lines(null)).toEqual([...others, 'Refeed on Sundays: 2,700 kcal in place of the goal'])
})
