import { daysBetween, shiftIsoDate } from '@/lib/base/dates'
import { toTenth } from '@/lib/base/numbers'
import { daysFrom } from '../engines/days'
import { dailyLogConfigs, habitEntries } from '../rooms/daily-data/records'
import type { SeededPerson } from './clients'
import { FULL, logOf, seedDailyLogTemplates } from './dailyLogTemplates'
import { logOfClient, seedEntry, seedMore } from './fullLogs'
import type { Aim } from './people'
import type { Practice } from './practice'
import { Random } from './random'

const UNITS = new Map(FULL.map(({ key, unit }) => [key, unit]))

/** How much of a day's questions a client answers, by how they are doing. */
const DILIGENCE = {
  thriving: 0.96,
  steady: 0.85,
  slipping: 0.8,
  quiet: 0.8,
  new: 0.9,
  paused: 0.75,
  archived: 0.7,
  lead: 0,
}

/** Kilograms a week. */
const TREND: Record<Aim, number> = {
  fat_loss: -0.4,
  contest_prep: -0.35,
  health: -0.15,
  maintenance: 0,
  reverse_diet: 0.1,
  gaining: 0.18,
}

/** Whose weight has turned the wrong way in the last three weeks, and by how much a day. */
const TURNED = ['Ivo Petrov', 'Daniel Frost']
const TURNED_DAYS = 21
const REGAINED_KG = 0.12

/** Steps on the scales every morning, so that each week tells what the eating does to the weight. */
const WEIGHS_DAILY = ['Ruth Adler']

/** Began today and has not been given anything yet. */
const WITHOUT_LOG = ['Jana Ritter']

export function seedDailyLogs(practice: Practice) {
  const { store, orgId, people } = practice
  const templates = seedDailyLogTemplates(practice)
  for (const person of people.filter((one) => one.story !== 'lead')) {
    if (!WITHOUT_LOG.includes(person.name)) {
      const log = logOfClient(person)
      const { id: template_id } = templates[log.template]
      store.insert(dailyLogConfigs, {
        ...logOf(log.items),
        id: person.clientId,
        org_id: orgId,
        client_id: person.clientId,
        template_id,
        is_customized: log.isCustomized,
        column_groups_json: [],
        is_active: true,
      })
    }
    seedAnswers(store, orgId, person)
    seedMore(practice, person)
  }
}

/** A client's days: a body weight on its way, steps that sag at weekends, moods that hang together. */
function seedAnswers(store: Practice['store'], orgId: string, person: SeededPerson) {
  const random = new Random(`daily ${person.name}`)
  const usualSteps = random.whole(70, 105) * 100
  const usualSleep = random.between(6.6, 7.8)
  const fadesFrom = person.story === 'slipping' ? shiftIsoDate(person.lastDay, -27) : '9999'
  const hasTurned = TURNED.includes(person.name)
  for (const [index, day] of daysFrom(person.startDay, person.lastDay).entries()) {
    const fades = day >= fadesFrom
    if (!random.chance(DILIGENCE[person.story] * (fades ? 0.5 : 1))) continue
    const sleep = random.between(usualSleep - 1.3, usualSleep + 1)
    const rested = sleep - usualSleep
    const weekend = index % 7 > 4
    const mood = (middle: number) => Math.min(10, Math.max(1, Math.round(middle + random.between(-1.4, 1.4))))
    const answers: Record<string, number> = {
      'sys-sleep': sleep,
      'sys-steps': Math.round((usualSteps * random.between(0.7, 1.3, 2) * (weekend ? 0.8 : 1)) / 10) * 10,
      'sys-water': random.between(1.7, 3.3),
      'sys-hunger': mood(person.aim === 'fat_loss' || person.aim === 'contest_prep' ? 6 : 4),
      'sys-energy': mood(6.5 + rested),
      'sys-stress': mood(4.5 - rested),
    }
    if (random.chance(WEIGHS_DAILY.includes(person.name) ? 1 : 0.75)) {
      // Progress slows down the longer it goes on.
      const weeks = index / 7 / (1 + index / 500)
      const effort = person.story === 'slipping' ? 0.5 : 1
      const turned = hasTurned ? Math.max(0, TURNED_DAYS - daysBetween(day, person.lastDay)) : 0
      // Seen through the water that comes and goes from day to day.
      const water = random.between(-0.6, 0.6) * (turned > 0 ? 0.5 : 1)
      const weight = person.weightKg + TREND[person.aim] * effort * weeks + REGAINED_KG * turned + water
      answers['sys-weight'] = toTenth(weight)
    }
    for (const metric_key in answers) {
      seedEntry(store, orgId, person, day, { metric_key, value: answers[metric_key]!, unit: UNITS.get(metric_key) })
    }
    store.insert(habitEntries, {
      org_id: orgId,
      client_id: person.clientId,
      habit_key: 'sys-hit-protein',
      recorded_date: day,
      value: null,
      completed: random.chance(DILIGENCE[person.story] - 0.1),
    })
  }
}
