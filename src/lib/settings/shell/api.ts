import { ApiError } from '@/lib/core/apiError'
import { readStoredJson, store } from '@/lib/core/browserStorage'
import { isChangedElsewhere } from '@/lib/core/changedElsewhere'
import { apiGet, apiPut } from '@/lib/core/request'
import { legacyClientSettingsToOrgSettings } from '../legacyClientSettings'
import { type OrgSettings, type OrgSettingsRecord, withDefaultSettings } from '../orgSettings'

/** Where older versions stored the client settings, one object for the whole browser. */
const LEGACY_SETTINGS_KEY = 'global_client_settings'

/** The organisation's settings record; null when it has never saved any. */
export async function fetchOrgSettings(orgId: string): Promise<OrgSettingsRecord | null> {
  const reply = await apiGet<OrgSettingsRecord | null>('/org-settings', { org_id: orgId })
  // A login portal's page also arrives as a success, without data. Taking it for "no record" would
  // make the caller write the defaults over the stored settings.
  if (!reply || reply.success === false || reply.data === undefined) {
    throw new Error('The settings could not be read')
  }
  return reply.data
}

/** Stores the whole settings object of the organisation, in the place of that record. */
export async function saveOrgSettings(
  orgId: string,
  settings: OrgSettings,
  before: OrgSettingsRecord | null,
): Promise<OrgSettingsRecord> {
  const was = { settings_json: before?.settings_json ?? null }
  const reply = await apiPut<OrgSettingsRecord>('/org-settings', { org_id: orgId, settings_json: settings, was })
  return reply.data as OrgSettingsRecord
}

/**
 * The organisation's settings over the defaults. An organisation without a record gets one here,
 * with what an older version left in this browser.
 */
export async function loadOrgSettings(orgId: string): Promise<OrgSettings> {
  const record = await fetchOrgSettings(orgId)
  if (record) return withDefaultSettings(record.settings_json)
  const first = withDefaultSettings(readLegacySettings())
  try {
    await saveOrgSettings(orgId, first, null)
  } catch (error) {
    // An assistant may store nothing but the defaults, and those only while nobody else has been quicker.
    if (!(error instanceof ApiError && error.status === 403) && !isChangedElsewhere(error)) throw error
    return withDefaultSettings((await fetchOrgSettings(orgId))?.settings_json)
  }
  store(LEGACY_SETTINGS_KEY, null)
  return first
}

function readLegacySettings(): Partial<OrgSettings> {
  const legacy = readStoredJson<Record<string, unknown>>(LEGACY_SETTINGS_KEY)
  return legacy && typeof legacy === 'object' ? legacyClientSettingsToOrgSettings(legacy) : {}
}
