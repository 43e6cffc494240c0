/*
 * Writes a brief, marks it as outdated through the migration and writes it anew, reading the stale
 * flag after each step: false, then true, then false again.
 */
import { expect, test } from 'vitest'
import { practice } from '../testing'
import { markOlderBriefs } from './olderBriefs'

test('a brief of before the update shows as old until it is written anew', async () => {
  const { store, owner, anna } = practice()
  const brief = `/ai/clients/${anna.id}/brief`
  await owner.post(brief)
  expect((await owner.get(brief)).data.stale).toBe(false)
  markOlderBriefs(store)
  expect((await owner.get(brief)).data.stale).toBe(true)
  await owner.post(brief)
  expect((await owner.get(brief)).data.stale).toBe(false)
})
