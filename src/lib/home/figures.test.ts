/*
 * Covers the figures on clients' consistency and on plans that are to be renewed: how clients fall
 * into bands, how earlier weeks are averaged, and how plan rows are reduced to people.
 */
import { expect, it } from 'vitest'
import { bandClients, type ConsistencyClient, usualPercent } from './consistency'
import { kindToShow, type PlanRow, peopleWithPlans } from './plansRenewal'

it('sorts clients into bands, the lowest of the low and the highest of the others first', () => {
  // Both sides of each limit are here, 59 and 60, 79 and 80. Null means that nothing was due and
  // isn't rated, while 0 is, so six of seven count.
  const clients = [59, 60, null, 100, 79, 0, 80].map(
    (this_week, index): ConsistencyClient => ({
      client_id: String(index),
      client_name: '',
      avatar_url: null,
      training: { this_week, history: [] },
      nutrition: { this_week: null, history: [] },
    }),
  )
  const bands = bandClients(clients, 'training')
  const percents = (list: ConsistencyClient[]) => list.map((client) => client.training.this_week)
  expect([percents(bands.low), percents(bands.mid), percents(bands.high)]).toEqual([
    [0, 59],
    [79, 60],
    [100, 80],
  ])
  expect([bands.rated, bandClients(clients, 'nutrition').rated]).toEqual([6, 0])
  // 50 and 51 average 50.5, rounded to 51; the null week is skipped, not counted as 0.
  expect([usualPercent([null, 50, 51]), usualPercent([null])]).toEqual([51, null])
})

it('counts a client with two plans once, and opens the kind that there is', () => {
  const row = (client_id: string, plan_type: PlanRow['plan_type']) => ({
    id: client_id + plan_type,
    client_id,
    plan_type,
  })
  const rows = [row('a', 'nutrition'), row('b', 'training'), row('a', 'training')] as PlanRow[]
  // Client "a" is kept with the training row.
  expect(peopleWithPlans(rows).map(({ id }) => id)).toEqual(['btraining', 'atraining'])
  expect([kindToShow(rows), kindToShow(rows.slice(0, 1)), kindToShow([])]).toEqual([
    'training',
    'nutrition',
    'training',
  ])
})
