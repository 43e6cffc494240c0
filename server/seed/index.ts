import { organizations, PLATFORM_ORG_ID, users } from '../accounts'
import type { Files } from '../files'
import { hashPassword } from '../passwords'
import { createCoach } from '../rooms/core/session'
import type { Store } from '../store'

export const DEMO_EMAIL = 'maria@northside.example'

export interface Practice {
  store: Store
  files: Files
  /** The organisation that is filled, and its owner. */
  orgId: string
  ownerId: string
  /** The day of the first start; everything is dated relative to it. */
  today: Date
  passwordHash: string
}

/** Each room's share, in the order in which they need each other. */
const shares: ((practice: Practice) => void | Promise<void>)[] = []

/** Fills an empty database with the platform's own records and the demonstration practice. */
export async function seedIfEmpty({
  store,
  files,
  password,
  today = new Date(),
}: {
  store: Store
  files: Files
  password: string
  today?: Date
}) {
  if (store.count(users) > 0) return
  const passwordHash = await hashPassword(password)
  const { user, organization } = store.transaction(() => {
    store.insert(organizations, { id: PLATFORM_ORG_ID, name: 'Kalvoro', owner_user_id: '' })
    return createCoach(
      store,
      { name: 'Maria Lenk', email: DEMO_EMAIL, password_hash: passwordHash },
      'Northside Coaching',
    )
  })
  const practice: Practice = { store, files, orgId: organization.id, ownerId: user.id, today, passwordHash }
  for (const share of shares) await share(practice)
}
