/*
 * Logs cardio sessions for clients whose aim calls for it, going through up to 16 weeks from the
 * oldest day to the client's last. Each person keeps one favourite activity and one random
 * generator, which is handed down through every step. Each session becomes a completed workout
 * log, and those of the last two weeks also get a recording with a sample every ten seconds.
 */
import { shiftIsoDate } from '@/lib/base/dates'
import { roundTo } from '@/lib/base/numbers'
import { momentOnDay } from '@/lib/training-log/logTime'
import type { CardioSample } from '@/lib/training-log/records'
import { recordings, workoutLogs } from '../../rooms/training-log/records'
import type { SeededPerson } from '../clients'
import type { Practice } from '../practice'
import { Random } from '../random'

/** Minutes, and metres a second. */
const ACTIVITIES = {
  run: { minutes: [25, 50], speed: 2.8 },
  bike: { minutes: [35, 75], speed: 6.8 },
  incline_walk: { minutes: [30, 50], speed: 1.5 },
  rower: { minutes: [15, 30], speed: 3.6 },
} as const

const WEEKS = 16
const SAMPLE_SECONDS = 10

/** Runs, rides and walks beside the program, of those who need or like them. */
export function seedCardio(practice: Practice) {
  const aims = ['fat_loss', 'contest_prep', 'health']
  for (const person of practice.people) {
    if (!aims.includes(person.aim) || person.story === 'lead' || person.story === 'archived') continue
    const random = new Random(`cardio ${person.name}`)
    const favourite = random.pick(Object.keys(ACTIVITIES) as (keyof typeof ACTIVITIES)[])
    // Moves forward three to five days at a time. A client of 6 weeks starts at 42 days back, one
    // of 30 weeks at 112. Days before the client's start are passed over.
    for (let back = Math.min(WEEKS, person.weeks) * 7; back >= 0; back -= random.whole(3, 5)) {
      const day = shiftIsoDate(person.lastDay, -back)
      if (day >= person.startDay && random.chance(0.8)) logCardio(practice, person, day, favourite, back < 14, random)
    }
  }
}

function logCardio(
  { store, orgId, today }: Practice,
  person: SeededPerson,
  day: string,
  activity: keyof typeof ACTIVITIES,
  isRecent: boolean,
  random: Random,
) {
  const { minutes, speed } = ACTIVITIES[activity]
  const duration_minutes = random.whole(minutes[0], minutes[1])
  const pace = speed * random.between(0.9, 1.1, 2)
  // The ceiling falls with age: at 40 it is 208 - 28 = 180, so the average lands between 119 and
  // 140.
  const maximum = 208 - 0.7 * person.age
  const avg_hr = Math.round(maximum * random.between(0.66, 0.78, 2))
  const started_at = momentOnDay(day, `06:${random.whole(10, 59)}`, person.timezone)
  const completed_at = new Date(Date.parse(started_at) + duration_minutes * 60_000).toISOString()
  // Drops a session that would not be finished yet. Both sides are UTC ISO strings of the same
  // shape, so comparing text compares time.
  if (completed_at >= today.toISOString()) return
  const samples = isRecent ? samplesOf(duration_minutes, pace, avg_hr, random) : []
  const log = store.insert(workoutLogs, {
    org_id: orgId,
    client_id: person.clientId,
    client_session_id: null,
    workout_name: null,
    activity_type: activity,
    status: 'completed',
    started_at,
    completed_at,
    log_date: day,
    duration_minutes,
    notes: null,
    distance_m: Math.round(pace * duration_minutes * 60),
    avg_hr,
    max_hr: Math.max(avg_hr + 14, ...samples.map((sample) => sample.hr ?? 0)),
    calories_kcal: Math.round(duration_minutes * person.weightKg * 0.11),
    source: 'device',
    has_samples: isRecent,
    set_logs: [],
    logged_by: 'client',
    created_at: completed_at,
    updated_at: completed_at,
  })
  // The recording takes the log's id, which ties the two together, and exists exactly when
  // has_samples is true.
  if (isRecent) store.insert(recordings, { id: log.id, client_id: person.clientId, samples })
}

/** A watch's recording: the heart follows the pace and drifts up towards the end. */
function samplesOf(minutes: number, pace: number, heartRate: number, random: Random): CardioSample[] {
  // Thirty minutes give 180 samples, at 0 to 1790 seconds.
  const count = (minutes * 60) / SAMPLE_SECONDS
  return Array.from({ length: count }, (_, index) => {
    // The heart rate climbs from 80 percent to its full level over the first 30 samples, which is
    // five minutes.
    const isWarm = Math.min(1, index / 30)
    // Runs from -5 to just under +5 beats, so it cancels out over the session and leaves the
    // average nearly unchanged.
    const drift = (index / count - 0.5) * 10
    const wave = Math.sin(index / 9) * 0.06
    return {
      t_sec: index * SAMPLE_SECONDS,
      hr: Math.round(heartRate * (0.8 + 0.2 * isWarm + wave / 2) + drift + random.between(-2, 2)),
      speed_mps: roundTo(pace * (1 + wave) * random.between(0.96, 1.04, 2), 2),
    }
  })
}
