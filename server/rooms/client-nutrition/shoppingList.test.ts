/*
 * Checks that a client has one stored shopping list, which a later one replaces, and that sending
 * it writes exactly one message even when the request is repeated. The steps share one client and
 * build on each other: nothing stored, saved, refused, sent, sent again.
 */
import { expect, test } from 'vitest'
import { practice } from '../../testing'
import { chatMessages } from '../chat/records'

const oats = {
  id: 'oats',
  foodId: 'oats',
  displayName: 'Oats',
  category: 'grains',
  exactQuantityGrams: 350,
  shoppingQuantity: 500,
  shoppingUnit: 'g',
  exactLabel: '350 g',
  shoppingLabel: '500 g',
}
/**
 * The moment in generated_at tells a repeated request from a new list, so tests that send again
 * must choose it on purpose.
 */
const list = { weeks: 1, excluded_options: [], items: [oats], generated_at: '2026-03-10T12:00:00Z' }

test("a client's last shopping list is kept, and sending writes it into the conversation or does nothing", async () => {
  const { owner, assistant, store, anna } = practice()
  const path = `/clients/${anna.id}/shopping-list`
  expect((await owner.get(path)).status).toBe(404)

  await owner.post(path, list)
  expect((await owner.post(path, { ...list, weeks: 2 })).data).toMatchObject({ weeks: 2, last_sent_at: null })

  // Spaces alone are trimmed to nothing and fail as invalid; the assistant may not send at all.
  // Both carry weeks 3, so a list kept by mistake would show below.
  const refused = [
    await owner.post(`${path}/send`, { ...list, weeks: 3, message_body: ' ' }),
    await assistant.post(`${path}/send`, { ...list, weeks: 3, message_body: 'Oats' }),
  ]
  expect(refused.map(({ status }) => status)).toEqual([422, 403])
  expect((await owner.get(path)).data).toMatchObject({ weeks: 2, last_sent_at: null })
  expect(store.list(chatMessages)).toEqual([])

  const sent = { ...list, message_body: 'Oats: 500 g' }
  await owner.post(`${path}/send`, sent)
  // Tried again, because the response got lost.
  expect((await owner.post(`${path}/send`, sent)).status).toBe(200)
  expect((await owner.get(path)).data).toMatchObject({ weeks: 1, items: [oats], last_sent_at: expect.any(String) })
  expect(store.list(chatMessages)).toMatchObject([{ body: 'Oats: 500 g', sender_id: owner.user?.id }])

  // Five minutes later it counts as another list, though its items and text are the same, and a
  // second message goes out.
  await owner.post(`${path}/send`, { ...sent, generated_at: '2026-03-10T12:05:00Z' })
  expect(store.list(chatMessages)).toHaveLength(2)
})
