/*
 * Gives one client a custom yes-or-no metric and a single bad day. The metric is stored first,
 * then added as a question to that client's daily log, then answered on dates that already hold a
 * sleep entry. So the people, their log configurations and their sleep entries must be in the
 * store beforehand.
 */
import { shiftIsoDate } from '@/lib/base/dates'
import { buildDailyLogItems, type DailyLogItem } from '@/lib/daily-data/dailyLog'
import { dailyLogConfigs } from '../rooms/daily-data/records'
import { metricEntries } from '../rooms/metrics/entries'
import { logOf } from './dailyLogTemplates'
import { seedEntry } from './fullLogs'
import { seedOwnMetric } from './ownMetric'
import type { Practice } from './practice'
import { Random } from './random'

const SCREENS_OFF = 'custom-screens-off'
const QUESTION = 'Screens off an hour before bed?'

/** A short night, after which little else went well. */
const TOUGH_DAY = { 'sys-sleep': 4.4, 'sys-steps': 2130, 'sys-energy': 2, 'sys-stress': 9 }

/** One client answers a yes or no question about the evening, and had one hard day lately. */
export function seedNights({ store, orgId, ownerId, people }: Practice) {
  const person = people.find(({ aim, story }) => aim === 'gaining' && story === 'steady')
  const log = person && store.get(dailyLogConfigs, person.clientId)
  // Without a matching person or a stored log, nothing is written, not even the metric.
  if (!log) return
  seedOwnMetric(
    { store, orgId },
    {
      key: SCREENS_OFF,
      name: QUESTION,
      category: 'sleep',
      library_category: 'sleep',
      in_library: false,
      input_type: 'boolean',
      created_by: ownerId,
    },
  )
  const question: DailyLogItem = {
    key: SCREENS_OFF,
    label: QUESTION,
    category: 'sleep',
    enabled: true,
    input_type: 'boolean',
    unit: null,
    config: {},
    is_system: false,
  }
  // The built items come first and the question last; the new log fields override those of the
  // stored log.
  store.put(dailyLogConfigs, { ...log, ...logOf([...buildDailyLogItems(log), question]), is_customized: true })

  const random = new Random(`nights ${person.name}`)
  const answers = store.list(metricEntries, { client_id: person.clientId, metric_key: 'sys-sleep' })
  // Answers are stored as numbers, 1 for yes and 0 for no, and about 60% are yes.
  for (const { recorded_date } of answers) {
    seedEntry(store, orgId, person, recorded_date, { metric_key: SCREENS_OFF, value: Number(random.chance(0.6)) })
  }
  for (const [metric_key, value] of Object.entries(TOUGH_DAY)) {
    seedEntry(store, orgId, person, shiftIsoDate(person.lastDay, -2), { metric_key, value })
  }
}
