/*
 * Lets a signed-in user read and change their own name and email. Both routes go through
 * ownProfile first, so a foreign id ends in a 404 before a body is parsed, and both answer through
 * publicProfile, which passes on id, name and email and no other column.
 */
import { z } from 'zod'
import { signedIn } from '../../access'
import { users } from '../../accounts'
import { type Call, route } from '../../app'
import { invalid, notFound } from '../../errors'

/** Everybody manages only themselves. */
function ownProfile(call: Call) {
  const user = signedIn(call)
  if (call.params.userId !== user.id) throw notFound('Profile')
  return user
}

const publicProfile = ({ id, name, email }: ReturnType<typeof signedIn>) => ({ id, name, email })

route('GET', '/profiles/:userId', (call) => publicProfile(ownProfile(call)))

const profile = z.object({
  name: z.string().trim().min(1, 'Please give your name.').max(200),
  email: z.string().trim().toLowerCase().max(254).pipe(z.email('Please give a valid email address.')),
})

route('PUT', '/profiles/:userId', 'self', (call) => {
  const user = ownProfile(call)
  const changes = profile.parse(call.body)
  const other = call.store.first(users, { email: changes.email })
  // Finding the user's own row is no conflict: a new name with the email unchanged has to pass.
  if (other && other.id !== user.id) throw invalid('email', 'This email is already in use.')
  return publicProfile(call.store.update(users, user.id, changes))
})
