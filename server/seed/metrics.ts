import { type IsoDay, shiftIsoDate } from '@/lib/base/dates'
import { toTenth } from '@/lib/base/numbers'
import type { PickableChartKind } from '@/lib/metrics/chart/metricChartModel'
import { clients } from '../accounts'
import { daysFrom } from '../engines/days'
import { metricEntries } from '../rooms/metrics/entries'
import type { SeededPerson } from './clients'
import { seedEntry } from './fullLogs'
import { seedOwnMetric } from './ownMetric'
import type { Practice } from './practice'
import { Random } from './random'

/** A coach's own metrics, one for each chart that can be picked. */
const OWN: { key: string; name: string; unit: string; category: string; chart_kind: PickableChartKind }[] = [
  { key: 'custom-grip', name: 'Grip strength', unit: 'kg', category: 'body_vitals', chart_kind: 'daily_trend' },
  { key: 'custom-stretching', name: 'Stretching', unit: 'min', category: 'wellness', chart_kind: 'daily_bars' },
  { key: 'custom-bike', name: 'Bike commute', unit: 'km', category: 'wellness', chart_kind: 'weekly_total' },
  { key: 'custom-skinfold', name: 'Belly skinfold', unit: 'mm', category: 'custom', chart_kind: 'occasional' },
]

/** What is measured and imported beside the daily log, so that every kind of chart has something to draw. */
export function seedMetrics(practice: Practice) {
  const { people } = practice
  for (const metric of OWN) seedOwnMetric(practice, metric)
  const one = (rule: (person: SeededPerson) => boolean, seed: (practice: Practice, person: SeededPerson) => void) => {
    const person = people.find(rule)
    if (person) seed(practice, person)
  }
  one(({ aim, story }) => aim === 'contest_prep' && story === 'thriving', seedMeasurements)
  one(({ aim, story }) => aim === 'maintenance' && story === 'thriving', seedEarlierYears)
  one(({ clientId }) => isImperial(practice, clientId), seedInches)
}

const isImperial = ({ store }: Practice, clientId: string) => store.get(clients, clientId)?.unit_system === 'imperial'

type Values = Parameters<typeof seedEntry>[4]

const recorder =
  ({ store, orgId }: Practice, person: SeededPerson) =>
  (day: IsoDay, values: Values) =>
    seedEntry(store, orgId, person, day, { source_type: 'manual', ...values })

/** Every so many days from the first to the last day of the coaching; `done` runs from 0 to 1. */
function everyDays({ startDay, lastDay }: SeededPerson, step: number, measure: (day: IsoDay, done: number) => void) {
  const days = daysFrom(startDay, lastDay)
  for (let at = 1; at < days.length; at += step) measure(days[at]!, at / days.length)
}

/** On the way to a stage everything is measured. */
function seedMeasurements(practice: Practice, person: SeededPerson) {
  const random = new Random(`measured ${person.name}`)
  const record = recorder(practice, person)
  record(person.startDay, { metric_key: 'sys-height', value: person.heightCm, unit: 'cm' })

  const falling: [key: string, step: number, from: number, to: number, unit: string][] = [
    ['sys-bodyfat', 14, 14.5, 8.2, '%'],
    ['sys-waist', 14, 88, 79.5, 'cm'],
    ['sys-chest', 28, 109, 106.5, 'cm'],
    ['sys-hips', 28, 101, 96, 'cm'],
    ['custom-skinfold', 21, 17, 8, 'mm'],
  ]
  for (const [metric_key, step, from, to, unit] of falling) {
    everyDays(person, step, (day, done) => {
      record(day, { metric_key, value: toTenth(from + (to - from) * done + random.between(-0.3, 0.3)), unit })
    })
  }
  for (const [metric_key, size] of [
    ['sys-arms', 39.5],
    ['sys-thighs', 61],
  ] as const) {
    everyDays(person, 28, (day, done) => {
      const left = toTenth(size - done + random.between(-0.2, 0.2))
      // Once the tape was put away after one side.
      const isHalf = done > 0.4 && done < 0.55
      record(day, { metric_key, left_value: isHalf ? null : left, right_value: toTenth(left + 0.4), unit: 'cm' })
    })
  }
  for (const day of daysFrom(person.startDay, person.lastDay)) {
    if (random.chance(0.8)) {
      record(day, { metric_key: 'sys-rhr', value: random.whole(48, 56), unit: 'bpm', source_type: 'import' })
      record(day, { metric_key: 'sys-hrv', value: random.whole(52, 88), unit: 'ms', source_type: 'import' })
    }
    if (random.chance(0.4)) record(day, { metric_key: 'custom-grip', value: random.whole(52, 60), unit: 'kg' })
    if (random.chance(0.6)) record(day, { metric_key: 'custom-stretching', value: random.whole(1, 5) * 5, unit: 'min' })
    if (random.chance(0.5)) record(day, { metric_key: 'custom-bike', value: 12.4, unit: 'km' })
  }
  // Asked once a week: few enough answers for a line.
  everyDays(person, 7, (day) => {
    record(day, { metric_key: 'sys-motivation', value: random.whole(5, 10), source_type: 'form_submission' })
  })
}

const YEARS_BEFORE = 2 * 365

/** Weighed herself for years before the coaching, on a scale that keeps it all. */
function seedEarlierYears(practice: Practice, person: SeededPerson) {
  const random = new Random(`imported ${person.name}`)
  const record = recorder(practice, person)
  const days = daysFrom(shiftIsoDate(person.lastDay, -YEARS_BEFORE), shiftIsoDate(person.startDay, -1))
  for (const [index, day] of days.entries()) {
    if (!random.chance(0.5)) continue
    // Ends at the weight with which the coaching begins.
    const season = 1.6 * Math.sin(((days.length - index) / 365) * 2 * Math.PI)
    const value = toTenth(person.weightKg + season + random.between(-0.5, 0.5))
    record(day, { metric_key: 'sys-weight', value, unit: 'kg', source_type: 'import' })
  }

  // One day on which the daily log, a check-in and the coach all say something else.
  const weights = practice.store.list(metricEntries, { client_id: person.clientId, metric_key: 'sys-weight' })
  const hasOwn = new Set(weights.filter((one) => one.source_type === 'daily_log').map((one) => one.recorded_date))
  const answered = weights.filter((one) => one.source_type === 'form_submission' && hasOwn.has(one.recorded_date))
  const last = answered.sort((a, b) => (a.recorded_date < b.recorded_date ? 1 : -1))[0]
  if (last?.value) {
    record(last.recorded_date, { metric_key: 'sys-weight', value: toTenth(last.value - 0.4), unit: 'kg' })
  }
}

/** Measured with an American tape. */
function seedInches(practice: Practice, person: SeededPerson) {
  const record = recorder(practice, person)
  const random = new Random(`inches ${person.name}`)
  everyDays(person, 14, (day, done) => {
    record(day, { metric_key: 'sys-waist', value: toTenth(41 - 2 * done + random.between(-0.1, 0.1)), unit: 'in' })
    record(day, { metric_key: 'sys-hips', value: toTenth(42.5 - done + random.between(-0.1, 0.1)), unit: 'in' })
    record(day, { metric_key: 'sys-bodyfat', value: toTenth(29 - 3 * done), unit: '%' })
  })
}
