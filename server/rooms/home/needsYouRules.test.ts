/*
 * Hands made-up facts about one client to judge, and lists of topics to headlineOf, with no store
 * and no clock. The facts start from a client about whom there is nothing to say, so a case spells
 * out just what differs, and the verdict can be put down to that.
 */
import { expect, it } from 'vitest'
import { type ClientFacts, headlineOf, judge } from './needsYouRules'

/**
 * Done comes first: week(3, 4) is three of four.
 */
const week = (done: number, due: number) => ({ due, done })
const usual = { lately: week(4, 4), usual: 100 }
/**
 * Fields are replaced whole, not merged. A case that changes the last week has to spread usual
 * again, or it loses the percentage to compare with.
 */
const client = (more: Partial<ClientFacts>): ClientFacts => ({
  firstName: 'Anna',
  units: 'metric',
  activity: { days_since_activity: 1, is_quiet: false },
  training: usual,
  nutrition: { lately: week(0, 0), usual: null },
  weights: [null, null, null],
  ...more,
})
const fatLoss = { label: 'Fat Loss', aim: 'down' as const }
const steady = { label: 'Maintenance', aim: 'steady' as const }
const record = { exercise: 'Back Squat', set: { kg: 140, reps: 5 }, daysAgo: 2 }

it('calls on the coach for what is out of the ordinary, and for nothing else', () => {
  // Weights run from the oldest to the newest, two weeks apart in all. So 80, 81, 80.6 passes in a
  // diet although it is 0.6 kg up, because the last step goes down.
  const cases: [string, Partial<ClientFacts>, string | undefined][] = [
    ['as usual', {}, undefined],
    ['one workout missed', { training: { ...usual, lately: week(3, 4) } }, undefined],
    ['half the workouts', { training: { ...usual, lately: week(2, 4) } }, 'drop'],
    ['always half', { training: { lately: week(2, 4), usual: 50 } }, undefined],
    ['nothing to compare with', { training: { lately: week(0, 4), usual: null } }, undefined],
    ['lighter, as wanted', { weights: [80, 79.5, 79], phase: fatLoss }, undefined],
    ['heavier two weeks in a row', { weights: [80, 80.3, 80.6], phase: fatLoss }, 'body'],
    ['heavier, and no lighter since', { weights: [80, 80.5, 80.5], phase: fatLoss }, 'body'],
    ['heavier, then lighter', { weights: [80, 81, 80.6], phase: fatLoss }, undefined],
    ['as heavy as two weeks ago', { weights: [80, 80.2, 80], phase: fatLoss }, 'body'],
    ['as heavy in a phase that should hold', { weights: [80, 80.2, 80], phase: steady }, undefined],
    ['heavier without a phase', { weights: [80, 80.3, 80.6] }, undefined],
    ['a little lighter in a phase that should hold', { weights: [80, 79.8, 79.5], phase: steady }, undefined],
    ['much lighter in a phase that should hold', { weights: [80, 79.5, 79], phase: steady }, 'body'],
    ['never begun', { activity: {}, training: { lately: week(0, 3), usual: null } }, 'quiet'],
    ['never begun, and nothing to do yet', { activity: {}, training: { lately: week(0, 0), usual: null } }, undefined],
    ['a record in a full week', { record }, 'wins'],
    ['a record in a thin week', { record, training: { ...usual, lately: week(1, 2) } }, undefined],
  ]
  for (const [what, facts, category] of cases) {
    // No verdict gives undefined. Joining the categories also makes a case fail if it calls on the
    // coach for a second thing.
    expect(judge(client(facts))?.categories.join(), what).toBe(category)
  }
})

it('tells a change of weight in the units of the reader', () => {
  const reasonIn = (units: ClientFacts['units']) =>
    judge(client({ units, weights: [80, 80.3, 80.6], phase: fatLoss }))?.reasons[0]?.text
  expect(reasonIn('metric')).toBe('weight up **0.6 kg** in two weeks of Fat Loss')
  // 0.6 kg are 1.32 lb. The change is converted first and rounded after.
  expect(reasonIn('imperial')).toBe('weight up **1.3 lb** in two weeks of Fat Loss')
})

it('says only once that a silent client does nothing', () => {
  const activity = { days_since_activity: 9, is_quiet: true, quiet_days_typical: 2 }
  // None of four workouts against a usual 100 would be a reason by itself, but the silence already
  // says it.
  const silent = judge(client({ activity, training: { ...usual, lately: week(0, 4) } }))
  expect(silent?.reasons.map(({ text }) => text)).toEqual(['quiet for **9 days**, usually heard from every 2 days'])
})

// Nutrition at three of seven, 43%, is no reason here, so it appears as a figure; the drop in
// training is told in the reasons and is not repeated.
it('names as figures only what the reasons leave out', () => {
  const drop = { lately: week(1, 4), usual: 90 }
  const cases: [Partial<ClientFacts>, string[]][] = [
    [{ training: drop }, []],
    [{ training: drop, nutrition: { lately: week(3, 7), usual: 80 } }, ['Nutrition: 43% now, 80% usually']],
    [{ activity: { days_since_activity: 9, is_quiet: true, quiet_days_typical: 2 } }, []],
    [{ activity: {}, training: { lately: week(0, 3), usual: null } }, []],
    [{ lacking: { label: 'Fat Loss', what: 'program', daysAgo: 2 } }, []],
    [{ record }, ['Training: 4 of 4 done']],
  ]
  for (const [facts, signals] of cases) expect(judge(client(facts))?.signals).toEqual(signals)
})

it('puts reported pain before everything else, and says the worst of it', () => {
  const knee = { isPain: true, question: 'Any pain today?', answer: 'Minor: knee', severity: 0.5 }
  const hurt = judge(
    client({
      weights: [80, 80.3, 80.6],
      phase: fatLoss,
      flagged: [
        { ...knee, answer: 'Significant: chest', severity: 1, log_id: 'b', daysAgo: 4 },
        { ...knee, log_id: 'a', daysAgo: 0 },
      ],
    }),
  )
  // The worse report leads although it is older, and gives the days. The reason names both logs,
  // so dismissing it covers the two. Pain and weight are separate topics but share one category.
  expect(hurt).toMatchObject({
    topics: ['pain', 'body'],
    categories: ['body'],
    since_days: 4,
    reasons: [{ text: 'reported pain: **Significant: chest**', log_ids: ['b', 'a'] }, {}],
    signals: ['Pain: Significant: chest (4 days ago)', 'Pain: Minor: knee (today)', expect.anything()],
  })
})

it('sums the day up', () => {
  expect(headlineOf([])).toBeNull()
  expect(headlineOf([['quiet']])).toBe('1 client has gone quiet.')
  // A client counts under each of their topics, so four clients add up to six here.
  expect(headlineOf([['quiet', 'wins'], ['quiet'], ['drop', 'wins'], ['wins']])).toBe(
    '2 clients have gone quiet, 1 does less than usual and 3 have something to celebrate.',
  )
  // The client in pain also has a weight astray, which makes two weights.
  expect(headlineOf([['pain', 'body'], ['body']])).toBe('1 client reports pain and 2 weights go the wrong way.')
})
