import { clientLocalDate } from '@/lib/base/clientDates'
import { shiftIsoDate, toIsoDate } from '@/lib/base/dates'
import { inLatinLetters } from '@/lib/base/text'
import { clients, memberships, users } from '../accounts'
import { earliest } from '../engines/calendar'
import { isAway, pauses } from '../rooms/client/pauses'
import { createCoach } from '../rooms/core/session'
import type { Person } from './people'
import { makePortrait } from './portraits'
import type { Practice } from './practice'

/** A person of the practice together with the client record that was made of them. */
export interface SeededPerson extends Person {
  clientId: string
  firstName: string
  /** First day of the coaching, and the last day on which the client did anything. */
  startDay: string
  lastDay: string
}

const emailOf = (name: string) =>
  `${inLatinLetters(name)
    .replace(/[^a-z0-9 -]/g, '')
    .replaceAll(' ', '.')}@mail.example`

/** Every fourth client has a profile picture. */
function avatarOf({ store, files, orgId }: Practice, person: Person, index: number) {
  if (index % 4 !== 0) return null
  const picture = { name: 'photo.png', type: 'image/png', bytes: makePortrait(person) }
  return files.publicUrl(files.save(store, picture, { org_id: orgId, folder: 'avatars' }))
}

export function seedClients(practice: Practice, people: Person[]): SeededPerson[] {
  const { store, orgId, today } = practice
  const day = toIsoDate(today)
  return people.map((person, index) => {
    const startDay = shiftIsoDate(day, -7 * person.weeks)
    const birthday = `${today.getFullYear() - person.age}-${String((index % 12) + 1).padStart(2, '0')}-14`
    const client = store.insert(clients, {
      org_id: orgId,
      full_name: person.name,
      email: emailOf(person.name),
      // Numbers that belong to nobody.
      phone: `+44 7700 900${String(index).padStart(3, '0')}`,
      avatar_url: avatarOf(practice, person, index),
      status:
        person.story === 'paused' || person.story === 'lead' || person.story === 'archived' ? person.story : 'active',
      client_type: person.programOnly ? 'program' : 'coaching',
      gender: person.gender,
      date_of_birth: birthday,
      height_cm: person.heightCm,
      activity_level: person.aim === 'health' ? 'lightly_active' : 'moderately_active',
      timezone: person.timezone,
      check_in_day: person.story === 'lead' || person.programOnly ? null : person.checkInDay,
      created_at: `${startDay}T09:00:00.000Z`,
    })
    // After a first start at night it is still yesterday further west.
    const lastDay = shiftIsoDate(earliest(day, clientLocalDate(person.timezone, today)), -person.silentDays)
    if (isAway(client))
      store.insert(pauses, { org_id: orgId, client_id: client.id, from: shiftIsoDate(lastDay, 1), until: null })
    return { ...person, clientId: client.id, firstName: person.name.split(' ')[0]!, startDay, lastDay }
  })
}

/** A colleague who sees only some of the clients, an assistant, and the operator of the platform. */
export function seedTeam({ store, orgId, passwordHash }: Practice, people: SeededPerson[]) {
  const account = (name: string, email: string) =>
    store.insert(users, { name, email, password_hash: passwordHash, is_super_admin: false })
  const coach = account('Tom Brandt', 'tom@northside.example')
  const assistant = account('Ines Vogt', 'ines@northside.example')
  // The operator has a practice too: without one no library would open.
  const operator = { name: 'Platform Operator', email: 'operator@kalvoro.example', password_hash: passwordHash }
  store.update(users, createCoach(store, operator, 'Kalvoro Studio').user.id, { is_super_admin: true })
  store.insert(memberships, {
    org_id: orgId,
    user_id: coach.id,
    role: 'coach',
    permissions: { restrict_to_assigned_clients: true },
    assigned_client_ids: people.filter((_, index) => index % 4 === 1).map((person) => person.clientId),
  })
  store.insert(memberships, { org_id: orgId, user_id: assistant.id, role: 'assistant' })
}
