/*
 * Moves the server's clock from ping to ping and checks the seconds booked under each hour.
 */
import { expect, it } from 'vitest'
import { practice } from '../../testing'
import { workTimes } from './workTime'

it('counts the time between pings as work, except over a break', async () => {
  const { server, store, owner } = practice()
  // The ping at 10:00:00 books its 60 seconds under hour 10, and 62 more make 122.
  const pings = ['09:58:00', '09:59:00', '10:00:00', '10:01:02', '11:30:00', '11:31:00']
  for (const time of pings) {
    server.now = () => new Date(`2026-03-02T${time}Z`)
    await owner.post('/work-ping', { source: 'web' })
  }
  const hours = store.list(workTimes, { user_id: owner.user!.id }, { order: 'hour' })
  expect(hours.map(({ hour, seconds }) => [hour.slice(11, 13), seconds])).toEqual([
    ['09', 60],
    ['10', 122],
    ['11', 60],
  ])
})
