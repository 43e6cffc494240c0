import { changedFields, isRecord } from '../base/objects'
import { isSameValue } from '../base/sameValue'
import { type OrgSettings, withDefaultSettings } from './orgSettings'
import { fetchOrgSettings, saveOrgSettings } from './shell/api'

/**
 * Lays changes over the settings as they are now, so that what others saved meanwhile stays. With the settings from which
 * the changes were made, that also holds within one key: the rows of two modalities, two switches, two intensifiers.
 * Returns what is stored then.
 */
export async function changeOrgSettings(
  orgId: string,
  changes: Partial<OrgSettings>,
  before?: OrgSettings,
): Promise<OrgSettings> {
  const record = await fetchOrgSettings(orgId)
  const stored = withDefaultSettings(record?.settings_json)
  const changed = { ...stored, ...(before ? changesOver(stored, before, changes) : changes) }
  await saveOrgSettings(orgId, changed, record)
  return changed
}

/** What was changed in settings as they were before, and waits to be saved. What others have set since is newer, and holds. */
export const changesUnder = (newer: OrgSettings, before: OrgSettings, changes: Partial<OrgSettings>): OrgSettings => {
  const waiting = { ...before, ...changes }
  return { ...waiting, ...changesOver(waiting, before, changedFields(before, newer)) }
}

const changesOver = (stored: OrgSettings, before: OrgSettings, changes: Partial<OrgSettings>): Partial<OrgSettings> =>
  Object.fromEntries(
    Object.entries(changes).map(([key, value]) => {
      const [old, now] = [before[key as keyof OrgSettings], stored[key as keyof OrgSettings]]
      if (Array.isArray(value) && Array.isArray(old) && Array.isArray(now)) return [key, listOver(now, old, value)]
      if (isRecord(value) && isRecord(old) && isRecord(now)) return [key, recordOver(now, old, value)]
      return [key, value]
    }),
  )

function recordOver(now: Record<string, unknown>, old: Record<string, unknown>, value: Record<string, unknown>) {
  const untouched = Object.entries(now).filter(([key]) => isSameValue(old[key], value[key]))
  const edited = Object.entries(value).filter(([key, entry]) => !isSameValue(old[key], entry))
  return Object.fromEntries([...untouched, ...edited])
}

function listOver(now: readonly unknown[], old: readonly unknown[], value: readonly unknown[]) {
  const isIn = (list: readonly unknown[], entry: unknown) => list.some((one) => isSameValue(one, entry))
  const kept = now.filter((entry) => isIn(value, entry) || !isIn(old, entry))
  return [...kept, ...value.filter((entry) => !isIn(old, entry) && !isIn(now, entry))]
}
