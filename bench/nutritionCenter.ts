import { shiftIsoDate, toIsoDate } from '@/lib/base/dates'
import { NUTRITION_METRIC_KEYS } from '@/lib/nutrition-center/days'
import { startServer } from '../tests/support/server'
import { twoYearsOfFood } from './practice'
import { type Figure, requestFigure } from './table'
import { askAsCoach } from './training'

const TRIES = 8
const AT_MOST = 50

/** What the Nutrition Center asks for, of a client who has logged 15 foods a day for two years. */
export async function measureNutritionCenter(): Promise<Figure[]> {
  const server = await startServer(await twoYearsOfFood())
  const { ask, clientId } = await askAsCoach(server)
  const daysBack = (days: number) => shiftIsoDate(toIsoDate(new Date()), -days)
  const sums: number[] = []
  const diary: number[] = []
  // Another range each time, so that nothing is measured that was worked out before.
  for (let run = 0; run <= TRIES; run++) {
    const year = `from=${daysBack(364 + run)}&to=${daysBack(run)}&keys=${NUTRITION_METRIC_KEYS.join(',')}`
    sums.push(await ask(`/clients/${clientId}/effective-metrics?${year}`))
    const window = `from=${daysBack(28 * (run + 1))}&to=${daysBack(28 * run)}`
    diary.push(await ask(`/clients/${clientId}/food-logs?${window}`))
  }
  await server.stop()
  return [
    requestFigure('Nutrition Center: a year of daily sums', sums, AT_MOST),
    requestFigure('Nutrition Center: 28 days of the food diary', diary, AT_MOST),
  ]
}
