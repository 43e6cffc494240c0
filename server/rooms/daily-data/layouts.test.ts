/*
 * Takes the layouts of two clients through saving, promoting and deleting as different people, and
 * checks what each of them reads afterwards.
 */
import { expect, test } from 'vitest'
import { practice } from '../../testing'

const layout = (first: string) => ({ v: 1, groups: [{ key: 'body', columns: [first] }], hidden: [] })

test("a client's columns are shared, a default is each coach's own", async () => {
  const { owner, restricted, stranger, anna, boris } = practice()
  const of = (client: { id: string }) => `/clients/${client.id}/daily-data-layout`
  expect((await owner.get(of(anna))).data).toEqual({ client: null, default: null })
  expect((await owner.post(`${of(anna)}/promote`)).status).toBe(409)

  await restricted.put(of(anna), { layout: layout('sys-steps') })
  expect((await owner.get(of(anna))).data.client).toEqual(layout('sys-steps'))
  expect((await owner.put(of(anna), { layout: 'none' })).status).toBe(422)

  // Promoting moves the layout: it becomes the owner's default, which shows on Boris too, and Anna
  // has none of her own left. The other coach, who saved it, gets no default from this.
  await owner.post(`${of(anna)}/promote`)
  expect((await owner.get(of(boris))).data).toEqual({ client: null, default: layout('sys-steps') })
  expect((await restricted.get(of(anna))).data).toEqual({ client: null, default: null })

  await owner.put(of(boris), { layout: layout('sys-sleep') })
  await owner.delete(of(boris))
  expect((await owner.get(of(boris))).data.client).toBeNull()

  // Someone who can't see the client gets the same 404 for reading, saving and promoting.
  for (const person of [restricted, stranger]) {
    expect((await person.get(of(boris))).status).toBe(404)
    expect((await person.put(of(boris), { layout: layout('x') })).status).toBe(404)
    expect((await person.post(`${of(boris)}/promote`)).status).toBe(404)
  }
})
