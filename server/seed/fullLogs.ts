/*
 * Decides which questions a client's daily log asks, and adds answers beyond the short list to the
 * days that already have some. The days come from the metric entries in the store, so the basic
 * answers must be seeded before seedMore runs. Nearly everything is written through seedEntry,
 * where client, metric, day and source make up the id. Coach corrections and imports can so stand
 * beside the client's own value for the same day. Which extras somebody gets depends on the name
 * lists at the top.
 */
import { daysBetween, type IsoDay, shiftIsoDate } from '@/lib/base/dates'
import { toTenth } from '@/lib/base/numbers'
import { catalogMetricToItem, type DailyLogItem } from '@/lib/daily-data/dailyLog'
import { clockOfMinutes } from '@/lib/daily-data/valueTexts'
import { KG_PER_LB } from '@/lib/training-log/loads'
import { daysFrom } from '../engines/days'
import { clientLayouts, habitEntries } from '../rooms/daily-data/records'
import { entryId, type MetricEntryRow, metricEntries } from '../rooms/metrics/entries'
import { cycleSettings } from '../rooms/progress/cycleSettings'
import type { SeededPerson } from './clients'
import { ESSENTIALS, FULL, OWN_METRICS } from './dailyLogTemplates'
import type { Practice } from './practice'
import { Random } from './random'

/** Answers to every kind of question, at the two ends of the practice and in between. */
const FULL_LOGS = ['Anna Keller', 'Jonas Weber', 'Sofia Lang', 'Emre Aydin']
/** Whose cycle is followed. Somebody new has no settings yet: they come with the first look at her Daily Data. */
const WITH_PERIODS = ['Anna Keller', 'Sofia Lang', 'Julia Renner']
const WITHOUT_CYCLE_SETTINGS = ['Amira Haddad']
/** Asked in pounds, and for a share of the plan in place of yes or no. */
const IN_POUNDS = 'Grace Holloway-Fitzgerald'
const AS_PERCENTAGE = 'Emre Aydin'
/** Still has a question, and a blood pressure asked in two, from before there were templates. */
const OLDER_SETUP = 'Sam Whitlock'
const OWN_COLUMNS = 'Anna Keller'

/**
 * The key has to exist in the catalog. Spreading a missing item raises no error and would leave an
 * object with nothing but enabled in it.
 */
const builtIn = (key: string): DailyLogItem => ({ ...catalogMetricToItem(key)!, enabled: true })
/**
 * Returns a new list and leaves the shared template alone. A key that isn't in the list changes
 * nothing.
 */
const changed = (items: DailyLogItem[], key: string, changes: Partial<DailyLogItem>) =>
  items.map((item) => (item.key === key ? { ...item, ...changes } : item))

/**
 * The two pressures borrow everything they don't override, such as the way of input, from the
 * blood sugar item. The index pairs the systolic key with the upper label and the diastolic key
 * with the lower one.
 */
const OLDER: DailyLogItem[] = [
  ...['sys-bp-systolic', 'sys-bp-diastolic'].map(
    (key, index): DailyLogItem => ({
      ...builtIn('sys-blood-sugar'),
      key,
      label: ['Upper pressure', 'Lower pressure'][index]!,
      unit: 'mmHg',
      category: 'health_markers',
    }),
  ),
  {
    ...builtIn('sys-energy'),
    key: 'knee-pain-2023',
    label: 'Knee pain today?',
    category: 'legacy',
    legacy: true,
    config: { min: 0, max: 5 },
  },
]

interface ClientLog {
  template: 'essentials' | 'full'
  items: DailyLogItem[]
  isCustomized: boolean
}

/** What one client is asked. Most have the short list. */
export function logOfClient({ name }: SeededPerson): ClientLog {
  const template = FULL_LOGS.includes(name) ? 'full' : 'essentials'
  const standard = template === 'full' ? FULL : ESSENTIALS
  // Starts as the shared constant itself. Each step below must build a new array, as pushing into
  // this one would change the questions of everybody on the same template.
  let items = standard
  if (WITH_PERIODS.includes(name)) {
    items = [...items, ...['sys-period-start', 'sys-period-flow', 'sys-period-symptoms'].map(builtIn)]
  }
  if (name === IN_POUNDS) items = changed(items, 'sys-weight', { unit: 'lb' })
  if (name === AS_PERCENTAGE) {
    // Replaces the yes or no with a whole number from 0 to 100. seedMore enters matching
    // percentages for the last three weeks only.
    const config = { min: 0, max: 100, decimal_places: 0 }
    items = changed(items, 'sys-nutrition-adherence', { input_type: 'number', unit: '%', config })
  }
  if (name === OLDER_SETUP) items = [...items, ...OLDER]
  // Compares references, not contents: any step that built a new array makes the log count as
  // customized.
  return { template, items, isCustomized: items !== standard }
}

/**
 * Only the metric is required; seedEntry fills in the rest.
 */
type Answer = Pick<MetricEntryRow, 'metric_key'> & Partial<MetricEntryRow>

/** One value as a client's app, a coach or an import records it. */
export function seedEntry(
  store: Practice['store'],
  org_id: string,
  { clientId: client_id }: SeededPerson,
  recorded_date: IsoDay,
  { source_type = 'daily_log', ...answer }: Answer,
) {
  const place = { client_id, metric_key: answer.metric_key, recorded_date, source_type }
  // The order of the spreads matters. An answer may replace the nulls and the timestamps, but the
  // place comes after it, so client, metric, day and source always agree with the id.
  store.put(metricEntries, {
    value: null,
    left_value: null,
    right_value: null,
    text_value: null,
    unit: null,
    created_at: `${recorded_date}T19:30:00.000Z`,
    updated_at: `${recorded_date}T19:30:00.000Z`,
    ...answer,
    ...place,
    id: entryId(place),
    org_id,
  })
}

const NOTES = [
  'Long day at work, dinner was late. Otherwise on plan.',
  'Slept badly because of the heat.\nTook the walk in the evening instead of the morning.',
  'Felt strong today!',
  'Family birthday: one piece of cake, and no regrets.',
  'Shoulder is a little tight after yesterday. I left out the overhead work.',
]

const DEVIATIONS = [
  'Ate out with colleagues: pizza in place of the fish.',
  'Skipped the snack and was very hungry in the evening.',
  'Two glasses of wine.',
]

/**
 * Words with the number stored beside them. The normal one is repeated to make it the most
 * frequent pick.
 */
const BOWEL = [
  ['normal', 1],
  ['normal', 1],
  ['normal', 1],
  ['constipated', 2],
  ['loose', 3],
  ['none_today', 0],
] as const

/** What the short list doesn't ask. The answers to that one stay as they are for everybody. */
export function seedMore({ store, orgId }: Practice, person: SeededPerson) {
  const { name, clientId, gender } = person
  const isFull = FULL_LOGS.includes(name)
  const random = new Random(`full ${name}`)
  const entry = (day: IsoDay, answer: Answer) => seedEntry(store, orgId, person, day, answer)
  // Read before anything is added, so the days and values below describe the basic log alone.
  const answers = store.list(metricEntries, { client_id: clientId })
  // Looked up by metric and day, as in "sys-sleep" followed by a space and the date. The source
  // isn't part of the key.
  const valueOn = new Map(answers.map((one) => [`${one.metric_key} ${one.recorded_date}`, one.value]))
  // One entry for each day with at least one answer. ISO dates sort correctly as text.
  const days = [...new Set(answers.map((one) => one.recorded_date))].sort()

  if (isFull) {
    for (const day of days) {
      // Up at the same hour, to bed as long before as the sleep was: now before midnight, now after.
      const wake = random.whole(72, 96) * 5
      // Minutes from midnight, negative when bedtime was the evening before. Waking at 420 (7:00)
      // after 7.5 hours gives -30. Without a logged sleep, seven hours are assumed.
      const bed = wake - Math.round((valueOn.get(`sys-sleep ${day}`) ?? 7) * 60)
      for (const [metric_key, minutes] of Object.entries({ 'sys-sleep-waketime': wake, 'sys-sleep-bedtime': bed })) {
        // Brings a negative bedtime back into the day: -30 becomes 1410, which is 23:30. A wake
        // time passes through unchanged.
        const value = (minutes + 1440) % 1440
        entry(day, { metric_key, value, text_value: clockOfMinutes(value), unit: 'time' })
      }
      entry(day, { metric_key: 'sys-sleep-quality', value: random.whole(4, 9) })
      entry(day, { metric_key: 'sys-soreness', value: random.whole(1, 7) })
      entry(day, { metric_key: 'sys-bp-systolic', value: random.whole(112, 131), unit: 'mmHg' })
      entry(day, { metric_key: 'sys-bp-diastolic', value: random.whole(70, 86), unit: 'mmHg' })
      const [text_value, value] = random.pick(BOWEL)
      entry(day, { metric_key: 'sys-bowel-movement', value, text_value })
      entry(day, { metric_key: OWN_METRICS.caffeine.key, value: random.whole(0, 6) * 40, unit: 'mg' })
      const craving = random.pick(['none', 'none', 'sweet', 'salty', 'both'])
      // The number is the position in the list without the repeated word, so salty is stored as 2.
      entry(day, {
        metric_key: OWN_METRICS.cravings.key,
        value: ['none', 'sweet', 'salty', 'both'].indexOf(craving),
        text_value: craving,
      })
      const isKept = random.chance(0.8)
      // The percentage has been asked for three weeks; before that it was yes or no.
      const isShare = name === AS_PERCENTAGE && daysBetween(day, person.lastDay) < 21
      // A share lies between 60 and 100 in steps of five. Otherwise 1 means kept and 0 means not
      // kept, and only a 0 comes with a text on what was eaten instead.
      entry(day, {
        metric_key: 'sys-nutrition-adherence',
        ...(isShare
          ? { value: random.whole(12, 20) * 5, unit: '%' }
          : { value: Number(isKept), text_value: isKept ? null : random.pick(DEVIATIONS) }),
      })
      if (random.chance(0.2)) entry(day, { metric_key: 'sys-daily-note', text_value: random.pick(NOTES) })
      const litres = random.between(1.8, 3.6)
      // Water counts as done from three litres: 2.4 is recorded but not completed. Stretching has
      // no amount, only done or not.
      const habits = [
        { habit_key: 'sys-water-intake', value: litres, completed: litres >= 3 },
        { habit_key: 'sys-stretching', value: null, completed: random.chance(0.5) },
      ]
      for (const habit of habits) {
        store.insert(habitEntries, { ...habit, org_id: orgId, client_id: clientId, recorded_date: day })
      }
    }
    seedCorrections(person, days, valueOn, entry)
  }

  if (name === OLDER_SETUP) {
    // The last sixty days with answers, which may reach back further than sixty calendar days.
    for (const day of days.slice(-60)) {
      entry(day, { metric_key: 'sys-bp-systolic', value: random.whole(124, 142), unit: 'mmHg' })
      entry(day, { metric_key: 'sys-bp-diastolic', value: random.whole(78, 92), unit: 'mmHg' })
      entry(day, { metric_key: 'knee-pain-2023', value: random.whole(0, 3) })
    }
  }
  if (name === IN_POUNDS) {
    // Expects kilograms in the stored rows and enters them again in pounds: 80 kg becomes 176.4
    // lb. Client, metric, day and source give the same id as the daily log's own row, so the new
    // value is meant to take its place. Rows without a value are skipped, as there is nothing to
    // convert.
    for (const one of answers.filter(({ metric_key, value }) => metric_key === 'sys-weight' && value !== null)) {
      entry(one.recorded_date, {
        metric_key: 'sys-weight',
        value: toTenth(one.value! / KG_PER_LB),
        unit: 'lb',
      })
    }
  }

  // Settings are written for women without periods in the log too, but switched off. The client's
  // id is also the row's id, so there is one row per client.
  if (gender === 'female' && !WITHOUT_CYCLE_SETTINGS.includes(name)) {
    const settings = { is_enabled: WITH_PERIODS.includes(name), average_cycle_length: 28 }
    store.put(cycleSettings, { ...settings, id: clientId, client_id: clientId, org_id: orgId })
  }
  // Shares the generator with the daily answers above, so one more draw up there also moves the
  // period dates.
  if (WITH_PERIODS.includes(name)) seedPeriods(person, random, entry)

  if (name === OWN_COLUMNS) {
    // A stored choice of columns: the groups give the order, and no key stands both in a group and
    // among the hidden ones.
    store.insert(clientLayouts, {
      id: clientId,
      client_id: clientId,
      org_id: orgId,
      layout: {
        v: 1,
        groups: [
          { key: 'body', columns: ['sys-weight', 'sys-period-start', 'sys-cycle-day', 'sys-cycle-phase'] },
          { key: 'nutrition', columns: ['auto_calories', 'auto_protein', 'sys-nutrition-adherence', 'sys-hunger'] },
          { key: 'sleep', columns: ['sys-sleep', 'sys-sleep-quality', 'sys-energy'] },
        ],
        hidden: ['auto_compliance_pct', 'auto_post_workout_pump', 'sys-period-symptoms', 'sys-bp-diastolic'],
      },
    })
  }
}

/**
 * seedEntry with the practice and the client already filled in.
 */
type Enter = (day: IsoDay, answer: Answer) => void

/** Values that somebody else than the daily log recorded: the coach, the client afterwards, an import. */
function seedCorrections({ lastDay }: SeededPerson, days: IsoDay[], valueOn: Map<string, number | null>, entry: Enter) {
  const recent = days.filter((day) => day <= lastDay).slice(-12)
  // The first of the last twelve answered days that has a weight; null and 0 are passed over.
  const weighed = recent.find((day) => valueOn.get(`sys-weight ${day}`))
  if (weighed) {
    // The coach's value lies 0.6 kg below the client's, say 81.8 beside 82.4. With its own source
    // it gets its own id, and both remain. Kilograms are right here because the client who logs in
    // pounds has no full log.
    const value = valueOn.get(`sys-weight ${weighed}`)! - 0.6
    entry(weighed, { metric_key: 'sys-weight', value: toTenth(value), unit: 'kg', source_type: 'manual' })
  }
  // The first answered day, and the third from the end. With fewer than three recent days there is
  // no correction.
  const [imported, corrected] = [days[0], recent.at(-3)]
  if (imported) {
    // Lies three days before the first answer, so the import reaches back further than the daily
    // log.
    entry(shiftIsoDate(imported, -3), { metric_key: 'sys-steps', value: 6400, unit: 'steps', source_type: 'import' })
  }
  if (corrected) {
    entry(corrected, { metric_key: 'sys-calories', value: 2150, unit: 'kcal', source_type: 'client_correction' })
  }
}

const SYMPTOMS = ['Cramps in the morning', 'Headache', 'Tired, otherwise fine']
/**
 * One line for each of the five days of a period, read by index in seedPeriods. The length must
 * match the span of days there.
 */
const FLOW = [
  ['medium', 3],
  ['heavy', 4],
  ['medium', 3],
  ['light', 2],
  ['spotting', 1],
] as const

/** Half a year of periods: some on time, some early, some late. */
function seedPeriods({ startDay, lastDay }: SeededPerson, random: Random, entry: Enter) {
  // Works backwards from the latest period. It starts at least eight days before the last day, so
  // its five days are over by then.
  let start = shiftIsoDate(lastDay, -random.whole(8, 20))
  // Stops at 182 days back or at the client's first day, whichever comes first, so newer clients
  // have fewer periods.
  while (start > shiftIsoDate(lastDay, -182) && start >= startDay) {
    for (const [index, day] of daysFrom(start, shiftIsoDate(start, 4)).entries()) {
      // Entered on all five days, not just on the first.
      entry(day, { metric_key: 'sys-period-start', value: 1, text_value: 'period' })
      const [text_value, value] = FLOW[index]!
      entry(day, { metric_key: 'sys-period-flow', value, text_value })
      if (index < 2 && random.chance(0.6)) {
        entry(day, { metric_key: 'sys-period-symptoms', text_value: random.pick(SYMPTOMS) })
      }
    }
    // From one start to the one before it. A start 10 days before the last day is followed by one
    // at 38 if 28 is picked. Even the shortest step, 26, keeps periods of five days apart.
    start = shiftIsoDate(start, -random.pick([28, 28, 26, 30, 33]))
  }
}
