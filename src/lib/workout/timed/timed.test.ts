/*
 * Checks how long things take: the summary and steps of timed sections, the seconds read from free
 * text, and the minutes estimated for a whole workout. Throughout, null stands for a duration that
 * cannot be known and is kept apart from 0.
 */
import { expect, test } from 'vitest'
import { parseDurationSeconds } from '../durations'
import { estimateWorkoutMinutes } from '../estimate'
import { rest, row, section, single, superset } from '../fixtures'
import type { ExerciseGroup, TimedSettings, WorkoutSection } from '../records'
import { emomSlotLabels } from './timedBlocks'
import { timedSectionSummary } from './timedSummary'

/**
 * The settings are cast, so a case can give just the part its protocol reads, or nothing at all.
 */
const timed = (
  timedProtocol: WorkoutSection['timedProtocol'],
  settings: object,
  groups: ExerciseGroup[] = [single('a')],
) =>
  section('s', groups, {
    isTimed: true,
    timedSchemaVersion: 2,
    timedProtocol,
    timedSettings: settings as TimedSettings,
  })

// The first case is 2 section rounds × 3 row rounds × (40 + 20) seconds = 360. The AMRAP with
// cycles is 3 × (12 + 1) minutes = 2340 seconds, so the rest also counts after the last cycle. The
// EMOM with a rest adds it once: 720 + 90 = 810. For Time without a cap has no estimate.
test.each([
  [
    timed('general', { general: { rounds: 2 } }, [
      single(row('a', { timed: { workSec: 40, restSec: 20, rounds: 3 } })),
    ]),
    360,
    'General · 2 rounds · 1 exercise · ~6 min',
  ],
  [timed('general', {}), 0, 'General · 1 exercise · ~0 min'],
  [
    timed('amrap', { amrap: { cap: 12, cycles: 3, restAfter: 60 } }),
    2340,
    'AMRAP 12′ × 3 · rest 1′ · 1 exercise · ~39 min',
  ],
  [timed('amrap', { amrap: { cap: 12, cycles: 1 } }), 720, 'AMRAP 12′ · 1 exercise · 12 min cap'],
  [timed('emom', { emom: { interval: 90, total: 12 } }), 720, 'Every 90s · 12′ · 1 exercise · 12 min'],
  [
    timed('emom', { emom: { interval: 120, total: 12, restAfter: 90 } }),
    810,
    'E2MOM · 12′ · 1 exercise · 12 min · +1:30 rest',
  ],
  [timed('fortime', {}), null, 'For Time · 1 exercise · open time'],
  [timed('fortime', { fortime: { rounds: 5, cap: 20 } }), 1200, 'For Time · 5 rounds · 1 exercise · cap 20 min'],
  [timed('tabata', {}), 240, 'Tabata · 1 exercise · ~4 min'],
])('a timed section says how it runs and how long: %#', (stored, estimatedSec, summary) => {
  expect(timedSectionSummary(stored)).toMatchObject({ estimatedSec, summary })
})

test('the rows of a Tabata superset take turns; in an EMOM a rest fills a slot', () => {
  // The 4 rounds belong to the group and count turns, so two rows get two each.
  const turns = timedSectionSummary(timed('tabata', {}, [superset('sup', ['a', 'b'], { timedRounds: 4 })])).steps
  expect(turns.filter((step) => step.kind === 'work').map((step) => step.items[0]!.exerciseItemId)).toEqual([
    'a',
    'b',
    'a',
    'b',
  ])

  const slots = timed('emom', { emom: { interval: 90, total: 12 } }, [
    single('a'),
    rest('r', 30),
    superset('sup', ['b', 'c']),
  ])
  // With an interval of 90 seconds the three groups start at 0, 90 and 180. The superset takes one
  // slot, not one for each of its two rows.
  expect([...emomSlotLabels(slots).values()]).toEqual(['@ 0:00', '@ 1:30', '@ 3:00'])
  // The rest is given 30 but still lasts the full interval, since the next slot starts on the
  // clock.
  expect(timedSectionSummary(slots).steps.map((step) => step.durationSec)).toEqual([90, 90, 90])
})

// A range gives its middle: 60-90 is 75, and 1:30-2:00 is (90 + 120) / 2 = 105. Two parts with a
// colon are minutes and seconds, three start with hours. Text that states no rest gives 0, while
// text without a readable duration gives null.
test.each([
  ['90', 90],
  ['2 min', 120],
  ['60-90', 75],
  ['1,5 min', 90],
  ["2'", 120],
  ['1′30″', 90],
  ['1:30', 90],
  ['1:00 min', 60],
  ['1:30-2:00 min', 105],
  ['2 min 30 sec', 150],
  ['1:05:00', 3900],
  ['1 h 30 min', 5400],
  ['1-2 h', 5400],
  ['45"', 45],
  ['rest 2 minutes between sets', 120],
  ['easy', null],
  ['', null],
  ['—', 0],
  ['No rest', 0],
  ['n/a sec', 0],
  ['90 m', 5400],
  ['400 m', null],
])('"%s" is a rest of %s seconds', (text, seconds) => {
  expect(parseDurationSeconds(text)).toBe(seconds)
})

// The fourth row rests 20 × 800 = 16,000 minutes, so its estimate is cut to the limit of 10,080.
test.each([
  [{ setsCount: 4, restTime: '90 sec' }, 9],
  [{ metric1Type: 'time', metric1Value: '30 sec' }, 2],
  [{ metric1Type: 'time', metric1Value: '20 sec', setsCount: 1 }, 1],
  // More than the server takes.
  [{ setsCount: 20, restTime: '800 min' }, 10_080],
  // Nobody knows how long a run of 14 km takes.
  [{ rowKind: 'cardio', metric1Type: 'distance', metric1Value: '14 km', setsCount: 1 }, null],
  [{ rowKind: 'cardio', metric1Type: 'time', metric2Type: 'distance', metric2Value: '14 km', setsCount: 1 }, null],
] as const)('a workout with the row %o takes %i minutes', (fields, minutes) => {
  expect(estimateWorkoutMinutes([section('s', [single(row('a', fields))])])).toBe(minutes)
})

test('nothing to do takes no time', () => {
  // The answer is null, not 0, both without sections and for a section with open time.
  expect(estimateWorkoutMinutes([])).toBeNull()
  expect(estimateWorkoutMinutes([timed('fortime', {})])).toBeNull()
})
