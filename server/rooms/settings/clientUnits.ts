import type { UnitSystem } from '@/lib/base/units'
import type { ClientRow } from '../../accounts'
import type { Store } from '../../store'
import { settingsOf } from './orgSettings'

/** The client's own units, else the organisation's. */
export const unitsOf = (store: Store, client: ClientRow): UnitSystem =>
  client.unit_system ?? settingsOf(store, client.org_id).unitSystem
