/*
 * Feeds small hand-made recordings to the session analysis and checks splits, halves, zones,
 * smoothing and durations. Each recording is built so that its distances and times can be worked
 * out in the head, with samples placed on or just beside the limits the analysis applies.
 */
import { expect, it } from 'vitest'
import {
  cardioSplits,
  compareHalves,
  formatDuration,
  heartRateZones,
  hrZonesFromSeconds,
  smoothCardioSamples,
} from './cardioAnalysis'
import type { CardioSample } from './records'

/** A sample each second at a steady speed. */
const steady = (seconds: number, speed_mps: number, hr: number | null = null): CardioSample[] =>
  Array.from({ length: seconds + 1 }, (_, t_sec) => ({ t_sec, hr, speed_mps }))

it('splits at the moment that each kilometre was reached', () => {
  // The bounds fall at 333.3, 666.7 and 1000 s, between samples for the first two, so those times
  // are interpolated.
  const splits = cardioSplits(steady(1000, 3, 140), 1000)
  expect(splits.map(({ seconds, metres, toM, avgHr }) => [seconds, metres, toM, avgHr])).toEqual([
    [333, 1000, 1000, 140],
    [333, 1000, 2000, 140],
    [333, 1000, 3000, 140],
  ])
})

// With a length of 1000 m, a total from 995 m counts as whole, and a rest under 200 m is dropped.
it.each([
  [994, []],
  [995, [995]],
  [1150, [1000]],
  [1250, [1000, 250]],
])('a session of %i m has the splits %j', (metres, expected) => {
  const samples = [
    { t_sec: 0, hr: null, speed_mps: 10 },
    { t_sec: metres / 10, hr: null, speed_mps: '10' },
  ]
  expect(cardioSplits(samples, 1000).map((split) => split.metres)).toEqual(expected)
})

it('a sample that passes two kilometres ends both, and only the first has a heart rate', () => {
  // Both ends are closed while handling the second sample. The first close empties the collected
  // rates, and the starting sample's 90 is never collected.
  const samples = [
    { t_sec: 0, hr: 90, speed_mps: 10 },
    { t_sec: 200, hr: 150, speed_mps: 10 },
  ]
  expect(cardioSplits(samples, 1000).map((split) => split.avgHr)).toEqual([150, null])
})

it('compares the halves by heart rate, and by speed where there is one', () => {
  const halves = (first: object, second: object) =>
    compareHalves(
      [0, 10, 20, 30].map((t_sec, at) => ({ t_sec, hr: null, speed_mps: null, ...(at < 2 ? first : second) })),
    )
  // The middle is 15 s, so each half gets two samples; a difference of 3% still counts as the same
  // pace.
  expect(halves({ hr: 140, speed_mps: 3 }, { hr: 150, speed_mps: 3.09 })).toMatchObject({
    speedDiffPct: 3,
    samePace: true,
  })
  expect(halves({ hr: 140, speed_mps: 3 }, { hr: 150, speed_mps: 2.7 })).toMatchObject({
    speedDiffPct: -10,
    samePace: false,
  })
  expect(halves({ hr: 140 }, { hr: 150 })).toMatchObject({ hrFirst: 140, hrSecond: 150, speedDiffPct: null })
  expect(halves({ hr: 140 }, {})).toBeNull()
})

it('counts the time in each zone, but none of a gap', () => {
  // A step counts for the zone of the sample that ends it. The 90 s before 130 exceed the 60 s
  // limit and are skipped, so Z5 gets 20 + 1.
  const rates: [number, number][] = [
    [0, 100],
    [10, 119],
    [20, 120],
    [40, 180],
    [130, 180],
    [131, 250],
  ]
  const zones = heartRateZones(
    rates.map(([t_sec, hr]) => ({ t_sec, hr, speed_mps: null })),
    200,
  )
  expect(zones.map(({ label, range, seconds }) => `${label} ${range} ${seconds}`)).toEqual([
    'Z1 up to 60% 10',
    'Z2 60–70% 10',
    'Z3 70–80% 0',
    'Z4 80–90% 0',
    'Z5 90%+ 21',
  ])
  expect(heartRateZones([], null)).toEqual([])
  expect(hrZonesFromSeconds({ z2: 61.4, z3: -1, other: 'x' })).toEqual([{ label: 'Z2', range: '', seconds: 61 }])
})

it('smooths over the samples around each one', () => {
  const samples = [
    [0, 100],
    [10, null],
    [20, 110],
    [45, 200],
  ].map(([t_sec, hr]) => ({ t_sec: t_sec!, hr: hr!, speed_mps: null }))
  // At 45 s the window starts at 25 s and holds only the 200.
  expect(smoothCardioSamples(samples).map(({ hr }) => hr)).toEqual([105, 105, 105, 200])
})

it('writes hours only when there are any', () => {
  expect([59.6, 3599.6, 3729, -5].map(formatDuration)).toEqual(['1:00', '1:00:00', '1:02:09', '0:00'])
})
