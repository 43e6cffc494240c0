import { z } from 'zod'
import { type OrgSettings, withDefaultSettings } from '@/lib/settings/orgSettings'
import { keyed, typedNumber } from '../../fields'
import { collection, type Row, type Store } from '../../store'

export const coreVitals = z.looseObject({
  enabled: z.array(z.string().max(200)).max(500),
  targets: keyed(500, z.string().max(200), z.object({ min: typedNumber, max: typedNumber })).optional(),
})

/** The settings of one organisation; the record has the organisation's id. */
interface OrgSettingsRow extends Row {
  org_id: string
  settings_json: Partial<OrgSettings>
}

export const orgSettings = collection<OrgSettingsRow>('org_settings', { org: 'org_id', label: 'Settings' })

/** What is in force in an organisation, defaults included. */
export const settingsOf = (store: Store, orgId: string): OrgSettings =>
  withDefaultSettings(store.get(orgSettings, orgId)?.settings_json)
