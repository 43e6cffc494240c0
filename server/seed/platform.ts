import { organizations, PLATFORM_ORG_ID } from '../accounts'
import type { Store } from '../store'
import { seedPlatformExercises } from './exercises'
import { seedPlatformPoses } from './forms'

/** What the platform gives to every coach, with or without the demonstration practice. Each room adds its share. */
const shares: ((store: Store) => void)[] = [seedPlatformExercises, seedPlatformPoses]

/** Fills the platform's own organisation once. */
export function seedPlatform(store: Store) {
  if (store.get(organizations, PLATFORM_ORG_ID)) return
  store.transaction(() => {
    store.insert(organizations, { id: PLATFORM_ORG_ID, name: 'Kalvoro', owner_user_id: '' })
    for (const share of shares) share(store)
  })
}
