/*
 * Runs the cardio formatting and counting functions on literal input and compares the exact text
 * or numbers they return. The cases share no state, so they hold in any order, and several sit
 * right on a boundary where rounding or a comparison could tip over.
 */
import { expect, it } from 'vitest'
import { formatMinSec, formatMinutes } from '@/lib/base/formats'
import {
  cardioColumnsPresent,
  cardioPaceUnit,
  cardioZoneCompliance,
  formatCardioPace,
  formatDistance,
  paceOrSpeed,
} from './cardio'

it('rounds before it splits, so that no minute has 60 seconds and no hour 60 minutes', () => {
  expect([45, 59.6, 60, 125, null].map(formatMinutes)).toEqual(['45 min', '1h', '1h', '2h 5m', ''])
  expect([307, 299.7].map(formatMinSec)).toEqual(['5:07', '5:00'])
})

// The rower row asks for imperial units but keeps 500 m: 2000 m are 4 distances, and 480 s / 4
// gives 2:00.
it.each([
  [5000, 25, 'run', 'metric', '5:00 /km'],
  [1609.344, 10, 'walk', 'imperial', '10:00 /mi'],
  [10_000, 30, 'bike', 'metric', '20.0 km/h'],
  [2000, 8, 'rower', 'imperial', '2:00 /500m'],
  [0, 30, 'run', 'metric', null],
  [5000, null, 'run', 'metric', null],
] as const)('shows %s m in %s min of %s (%s) as %s', (metres, minutes, activity, units, expected) => {
  expect(formatCardioPace(metres, minutes, activity, units)).toBe(expected)
})

it('turns a watch’s speed into the unit of the activity', () => {
  // 0.05 m/s is the standing limit itself, which still counts as standing.
  expect(paceOrSpeed(0.05, cardioPaceUnit('run', 'metric'))).toBeNull()
  expect(paceOrSpeed(2.5, cardioPaceUnit('run', 'metric'))).toBe(400)
  expect(paceOrSpeed(10, cardioPaceUnit('bike', 'metric'))).toBe(36)
  expect(formatDistance(5000, 'imperial')).toBe('3.1 mi')
})

it('shows only columns that a row fills', () => {
  // Distance and duration sit in different rows, so no single row can give a pace.
  const rows = [{ distanceM: 5000 }, { durationMinutes: 20, avgHr: 130, maxHr: 150 }]
  expect(cardioColumnsPresent(rows)).toEqual(['distance', 'avgHr'])
  expect(cardioColumnsPresent([{ distanceM: 1, durationMinutes: 1, maxHr: 1 }], true)).toEqual([
    'distance',
    'pace',
    'maxHr',
  ])
})

it('counts the intervals kept to their bounds', () => {
  // The last interval has no bound and is left out of both counts.
  const intervals = [{ minutes: 12, min: 10 }, { minutes: 8, min: 10, max: 15 }, { minutes: 5 }]
  expect(cardioZoneCompliance(intervals)).toEqual({ inRange: 1, of: 2 })
})
