import type { BestContactTime, InjuryRadar } from '@/lib/assistant/records'
import { clientLocalNow, DEFAULT_CLIENT_TIME_ZONE } from '@/lib/base/clientDates'
import { fromIsoDate, type IsoDay, shiftIsoDate } from '@/lib/base/dates'
import { groupBy } from '@/lib/base/objects'
import { bestLoggedSet, estimateOneRepMax } from '@/lib/training-log/bestSets'
import type { Material } from '../material'
import { complaintsAfter, complaintsIn, complaintsInAnswer } from './complaints'
import { BODY_REGIONS, mentions } from './words'

const ENOUGH_REPLIES = 5
/** Below this share there is no habit. */
const HABIT = 0.3

/** When the client usually writes, on their own clock. */
export function bestContactTime({ client, messages }: Material): BestContactTime {
  const moments = messages.map(({ moment }) => {
    const { date, time } = clientLocalNow(client.timezone || DEFAULT_CLIENT_TIME_ZONE, new Date(moment))
    return { hour: Number(time.slice(0, 2)), weekday: fromIsoDate(date).getDay() }
  })
  const samples = moments.length
  if (samples < ENOUGH_REPLIES) {
    return { suggested_hour: null, suggested_dow: null, confidence: 0, samples, reason: null }
  }
  const hour = mostFrequent(moments.map((one) => one.hour))
  // Half past seven and a quarter past eight are the same habit.
  const near = moments.filter((one) => one.hour === hour.value || one.hour === (hour.value + 1) % 24)
  const confidence = near.length / samples
  if (confidence < HABIT) return { suggested_hour: null, suggested_dow: null, confidence, samples, reason: null }
  const weekday = mostFrequent(moments.map((one) => one.weekday))
  return {
    suggested_hour: hour.value,
    suggested_dow: weekday.count / samples >= 0.4 ? weekday.value : null,
    confidence,
    samples,
    reason: `${near.length} of ${samples} messages came between ${hour.value}:00 and ${(hour.value + 2) % 24}:00.`,
  }
}

function mostFrequent(values: number[]) {
  const counts = new Map<number, number>()
  for (const value of values) counts.set(value, (counts.get(value) ?? 0) + 1)
  const [value, count] = [...counts].sort((a, b) => b[1] - a[1] || a[0] - b[0])[0]!
  return { value, count }
}

const RADAR_DAYS = 21

const radarFrom = ({ today }: Pick<Material, 'today'>) => shiftIsoDate(today, -RADAR_DAYS)

/** What the client said of pain since a day, in their own words: each message, form or workout, newest first. */
export function complaintsSince(material: Material, from: IsoDay): { day: IsoDay; texts: string[] }[] {
  return [
    ...material.messages.map(({ day, text }) => ({ day, texts: complaintsIn(text) })),
    ...material.checkIns.map(({ day, answers }) => ({ day, texts: answers.flatMap(complaintsInAnswer) })),
    ...material.workouts.map((workout) => ({ day: workout.day, texts: complaintsAfter(workout) })),
    ...material.daily.map(({ day, answer }) => ({ day, texts: complaintsInAnswer(answer) })),
  ]
    .filter(({ day, texts }) => day >= from && texts.length > 0)
    .sort((a, b) => b.day.localeCompare(a.day))
}

/** Body regions that the client named with pain more than once, and the lifts that fell meanwhile. */
export function injuryRadar(material: Material): InjuryRadar {
  const complaints = complaintsSince(material, radarFrom(material))
  const counted = Object.entries(BODY_REGIONS).map(
    ([region, stems]) =>
      [region, complaints.filter(({ texts }) => texts.some((text) => mentions(text, stems))).length] as const,
  )
  const regions = Object.fromEntries(counted.filter(([, count]) => count > 1))
  if (Object.keys(regions).length === 0) return { level: 'none', regions: {}, load_drops: [] }
  const load_drops = fallenLifts(material, radarFrom(material))
  return { level: load_drops.length > 0 ? 'high' : 'low', regions, load_drops }
}

/** On an ordinary bad day a lift keeps this share of its strength. */
const BAD_DAY = 0.9

/** Lifts whose best set was last both lighter and clearly weaker than the time before, recovery weeks apart. */
function fallenLifts({ workouts, recoveryWeeks }: Material, since: IsoDay): InjuryRadar['load_drops'] {
  const lighter = recoveryWeeks()
  const usual = workouts.filter(({ day }) => !lighter.some((week) => week.week_start <= day && day <= week.week_end))
  const bests = usual.flatMap(({ day, sets }) =>
    [...groupBy(sets, (set) => set.exercise_id)].flatMap(([id, own]) => {
      const best = bestLoggedSet(own)
      return best ? [{ id, exercise: own[0]!.exercise_name ?? 'Exercise', day, ...best }] : []
    }),
  )
  return [...groupBy(bests, (best) => best.id).values()].flatMap(([last, before]) => {
    if (!last || !before || last.day < since || last.kg >= before.kg) return []
    const share = estimateOneRepMax(last.kg, last.reps) / estimateOneRepMax(before.kg, before.reps)
    return share < BAD_DAY ? [{ exercise: last.exercise, from: before.kg, to: last.kg, date: last.day }] : []
  })
}
