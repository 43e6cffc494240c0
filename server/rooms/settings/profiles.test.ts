/*
 * Drives the profile routes over one practice: foreign access first, then refused input, then a
 * save that is read back through /me.
 */
import { expect, test } from 'vitest'
import { practice } from '../../testing'

test('everybody manages only their own profile, and signs in with an email that nobody else has', async () => {
  const { owner, assistant, stranger } = practice()
  const address = `/profiles/${owner.user!.id}`
  for (const person of [assistant, stranger]) {
    expect((await person.get(address)).status).toBe(404)
    expect((await person.put(address, { name: 'X', email: 'x@test.example' })).status).toBe(404)
  }
  // The third one is well formed: it is lowercased before the lookup, and is refused because
  // somebody else already has that address.
  for (const wrong of [
    { name: ' ', email: 'olga@test.example' },
    { name: 'Olga', email: 'olga' },
    { name: 'Olga', email: 'ARNO@test.example' },
  ])
    expect((await owner.put(address, wrong)).status).toBe(422)
  expect((await owner.put(address, { name: 'Olga van Dam', email: ' Olga@New.example ' })).data).toMatchObject({
    name: 'Olga van Dam',
    email: 'olga@new.example',
  })
  expect((await owner.get('/me')).data.user.name).toBe('Olga van Dam')
})
