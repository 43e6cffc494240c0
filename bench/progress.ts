import { shiftIsoDate, toIsoDate } from '@/lib/base/dates'
import { startServer } from '../tests/support/server'
import { twoYearsOfTraining } from './practice'
import { type Figure, requestFigure } from './table'
import { askAsCoach } from './training'

const TRIES = 8
const AT_MOST = 50

/** The progress board of a client with two years of answers, food and training. */
export async function measureProgress(): Promise<Figure[]> {
  const server = await startServer(await twoYearsOfTraining())
  const { ask, clientId } = await askAsCoach(server)
  const weeks: number[] = []
  // Another week each time, or the cached response would be measured.
  for (let back = 0; back <= TRIES; back++) {
    weeks.push(await ask(`/clients/${clientId}/week-glance?week=${shiftIsoDate(toIsoDate(new Date()), -7 * back)}`))
  }
  await server.stop()
  return [requestFigure('Progress: a week at a glance', weeks, AT_MOST)]
}
