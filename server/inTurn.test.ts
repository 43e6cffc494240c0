import { setImmediate as nextRound } from 'node:timers/promises'
import { expect, test } from 'vitest'
import { inTurn, turnOf } from './inTurn'

test('few are worked on at a time, and one of each owner gets a turn, also after a failure', async () => {
  const take = inTurn(2)
  const begun: string[] = []
  const work = (owner: string) =>
    take(owner, async () => {
      begun.push(owner)
      await new Promise((done) => setTimeout(done))
      if (begun.length === 3) throw new Error('One fails')
    }).catch(() => {})
  const all = [...Array(6).fill('many'), 'one', 'other'].map(work)
  expect(begun).toEqual(['many', 'many'])
  await Promise.all(all)
  expect(begun.slice(0, 5).toSorted()).toEqual(['many', 'many', 'many', 'one', 'other'])
  expect(begun).toHaveLength(8)

  const endless = Array.from({ length: 53 }, () => take('many', async () => 'done').catch(({ status }) => status))
  expect(await take('one', async () => 'done')).toBe('done')
  expect((await Promise.all(endless)).filter((answer) => answer === 429)).toHaveLength(1)
})

test('many requests of one address go on one in each round, and somebody else gets in between', async () => {
  const begun: string[] = []
  const ask = (address: string) => turnOf(address).then(() => begun.push(address))
  const many = Array.from({ length: 20 }, () => ask('many'))
  await nextRound()
  expect(begun.length).toBeLessThan(3)
  await ask('one')
  expect(begun.length).toBeLessThan(6)
  await Promise.all(many)
})
