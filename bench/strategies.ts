/*
 * Times how long the server takes to answer for two years of a client's targets when many diet
 * strategies overlap that range. It seeds a practice with the strategies, starts a server on it,
 * and sends the requests one after another as the coach. The times become one row of the table,
 * with the first request shown apart from the median of the others.
 */
import { shiftIsoDate, toIsoDate } from '@/lib/base/dates'
import { clients } from '../server/accounts'
import { dietStrategies, strategySchedule } from '../server/rooms/client-nutrition/records'
import { PEOPLE } from '../server/seed/people'
import { startServer } from '../tests/support/server'
import { EAGER, practiceOf } from './practice'
import { type Figure, requestFigure } from './table'
import { askAsCoach } from './training'

const TRIES = 8
const AT_MOST = 50
const STRATEGIES = 30

/** Refeeds on two weekdays of every week, and between them diet breaks of two weeks, over two years. */
const withStrategies = () =>
  practiceOf(`strategies-${STRATEGIES}`, PEOPLE, (store) => {
    const { id: client_id, org_id } = store.list(clients).find(({ full_name }) => full_name === EAGER.name)!
    const owner = { client_id, org_id }
    for (let index = 0; index < STRATEGIES; index++) {
      // Starts lie 24 days apart: the first strategy began 24 days ago and the thirtieth 720 days
      // ago, so all starts fall within the two years asked for.
      const start = shiftIsoDate(toIsoDate(new Date()), -24 * (index + 1))
      const strategy = store.insert(dietStrategies, {
        ...owner,
        ...{ strategy_type: index % 2 ? 'diet_break' : 'refeed', name: `Strategy ${index + 1}` },
        ...{ calories: 3000 + index, protein: null, carbs: 400, fats: null, fiber: null, notes: null, meals_json: [] },
        ...{ client_nutrition_plan_id: null, override_plan_id: null, plan_day_id: null, owns_plan_copy: false },
      })
      const add = (day: object) =>
        store.insert(strategySchedule, {
          ...{ ...owner, strategy_id: strategy.id, scheduled_date: null, is_recurring: false },
          ...day,
        })
      // An odd index gets 14 dated rows, an even one two weekly rows without a date: 15 × 14 + 15
      // × 2 = 240 rows in all.
      if (index % 2) for (let day = 0; day < 14; day++) add({ scheduled_date: shiftIsoDate(start, day) })
      else for (const weekday of [2, 5]) add({ is_recurring: true, recurring_day_of_week: weekday, starts_on: start })
    }
  })

/** Two years of a client's targets, worked out anew each time. */
export async function measureStrategies(): Promise<Figure[]> {
  const server = await startServer(await withStrategies())
  const { ask, clientId } = await askAsCoach(server)
  const targets: number[] = []
  // Nine requests for eight tries, because requestFigure takes the first one out of the median.
  for (let run = 0; run <= TRIES; run++) {
    // Each run moves both ends back by one more day, so no two runs ask for the same range, which
    // still spans 730 days with both ends counted.
    const daysBack = (days: number) => shiftIsoDate(toIsoDate(new Date()), -days - run)
    const range = `from=${daysBack(729)}&to=${daysBack(0)}`
    targets.push(await ask(`/clients/${clientId}/targets?${range}`))
  }
  await server.stop()
  return [requestFigure(`Two years of targets with ${STRATEGIES} diet strategies`, targets, AT_MOST)]
}
