/*
 * Gives two clients a history of how full they felt. One answers a scale modelled on the hunger
 * question, the other picks from options that belong to the practice. For each, the question is
 * first added to the client's daily log and then answered on most days, going back from the last
 * day. A client who isn't found among the people is passed over.
 */
import { type IsoDay, shiftIsoDate } from '@/lib/base/dates'
import { catalogMetricToItem, type DailyLogItem } from '@/lib/daily-data/dailyLog'
import { dailyLogConfigs } from '../../rooms/daily-data/records'
import type { SeededPerson } from '../clients'
import { ESSENTIALS, logOf } from '../dailyLogTemplates'
import { seedEntry } from '../fullLogs'
import { seedOwnMetric } from '../ownMetric'
import type { Practice } from '../practice'
import { Random } from '../random'

/** Asked like the hunger. */
const SATIETY: DailyLogItem = {
  ...catalogMetricToItem('sys-hunger')!,
  key: 'sys-satiety',
  label: 'Satiety',
  enabled: true,
}

const FULLNESS_ANSWERS = [
  { value: 'not_good', label: 'Not good', numeric_value: 1 },
  { value: 'ok', label: 'OK', numeric_value: 2 },
  { value: 'good', label: 'Good', numeric_value: 3 },
]

const FULLNESS = { key: 'custom-fullness', name: 'Fullness after meals', input_type: 'select' } as const

/** How full clients felt: one on the built-in scale, another by a choice of the coach's own. */
export function seedSatiety({ store, orgId, people }: Practice) {
  const ask = ({ clientId }: SeededPerson, item: DailyLogItem) =>
    store.update(dailyLogConfigs, clientId, { ...logOf([...ESSENTIALS, item]), is_customized: true })
  // The person's name is part of the seed, so the two clients don't share one sequence. Days
  // before the start are left out, and they draw no chance either.
  const onDays = (person: SeededPerson, days: number, answer: (day: IsoDay, random: Random) => void) => {
    const random = new Random(`satiety ${person.name}`)
    for (let back = 0; back < days; back++) {
      const day = shiftIsoDate(person.lastDay, -back)
      if (day >= person.startDay && random.chance(0.85)) answer(day, random)
    }
  }

  const onScale = people.find(({ story, aim, weeks }) => story === 'thriving' && aim === 'health' && weeks >= 26)
  if (onScale) {
    ask(onScale, SATIETY)
    // 182 days are the 26 weeks that the search above asks for at least.
    onDays(onScale, 182, (day, random) =>
      seedEntry(store, orgId, onScale, day, { metric_key: 'sys-satiety', value: random.whole(5, 9) }),
    )
  }

  const byChoice = people.find(({ story, aim, weeks }) => story === 'thriving' && aim === 'fat_loss' && weeks < 12)
  if (!byChoice) return
  // The metric is set up before the client is asked and before any answer refers to its key.
  seedOwnMetric({ store, orgId }, { ...FULLNESS, category: 'nutrition' })
  ask(byChoice, {
    key: FULLNESS.key,
    label: FULLNESS.name,
    enabled: true,
    is_system: false,
    category: 'nutrition',
    input_type: 'select',
    unit: null,
    config: { options: FULLNESS_ANSWERS },
  })
  onDays(byChoice, 56, (day, random) => {
    // 'Good' is in the list twice, so it comes up in two of four cases and the others in one each.
    const { value: text_value, numeric_value } = random.pick([...FULLNESS_ANSWERS, FULLNESS_ANSWERS[2]!])
    seedEntry(store, orgId, byChoice, day, { metric_key: FULLNESS.key, value: numeric_value, text_value })
  })
}
