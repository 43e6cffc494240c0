import { useCallback, useEffect, useRef, useState } from 'react'
import { useKeptInput } from '@/hooks/editing/useKeptInput'
import { useSaveChain } from '@/hooks/editing/useSaveChain'
import { useFreshQuery } from '@/hooks/useFreshQuery'
import { changedFields } from '@/lib/base/objects'
import { isSameValue } from '@/lib/base/sameValue'
import { changeOrgSettings, changesUnder } from '@/lib/settings/api'
import { orgSettingsChanged } from '@/lib/settings/cache'
import { DEFAULT_CLIENT_SETTINGS, type OrgSettings } from '@/lib/settings/orgSettings'
import { orgSettingsQuery, orgSettingsRecord } from '@/lib/settings/shell/cache'

const PAUSE_MS = 500
/** What could not be saved, and the settings in which it was changed. */
interface Unsent {
  changes: Partial<OrgSettings>
  before?: OrgSettings
}
const NOTHING = (): Unsent => ({ changes: {} })

export type UpdateOrgSetting = <Key extends keyof OrgSettings>(key: Key, value: OrgSettings[Key]) => void

/** What the sections of a settings tab get of the editor. */
export interface OrgSettingsEditing {
  settings: OrgSettings
  updateField: UpdateOrgSetting
}

/**
 * The settings of one organisation while somebody edits them: a change shows at once and is saved after a short pause.
 * What could not be saved stands there again when the settings are next opened, and is sent once more, unless somebody
 * else has set it since.
 * Nothing can be edited before the settings have loaded. Give the component that uses it the organisation's id as its `key`.
 */
export function useOrgSettingsEditor(orgId: string) {
  const { fresh, isError, error, isFetching, refetch } = useFreshQuery(orgSettingsQuery(orgId))
  const [copy, setCopy] = useState<OrgSettings | null>(null)
  /** As the server is known to hold it. Only what differs from it is sent. */
  const stored = useRef<OrgSettings | null>(null)
  const unsent = useKeptInput(`settings:${orgId}`, NOTHING)
  const { change: keep } = unsent

  const { loaded } = useSaveChain({
    value: copy,
    recordKey: orgSettingsRecord(orgId),
    autoSaveDelay: PAUSE_MS,
    isSame: isSameValue,
    save: async (newest) => {
      // A request whose answer was lost may have arrived: what it carried goes again, also when it was taken back since.
      const tried = Object.keys(unsent.values.changes) as (keyof OrgSettings)[]
      const changes: Partial<OrgSettings> = {
        ...changedFields(stored.current!, newest!),
        ...Object.fromEntries(tried.map((key) => [key, newest![key]])),
      }
      keep({ changes, before: stored.current! })
      const settings = await changeOrgSettings(orgId, changes, stored.current!)
      keep(NOTHING())
      return { changes, settings }
    },
    onSaved: (saved, { changes, settings }) => {
      stored.current = saved
      orgSettingsChanged(orgId, settings, changes)
    },
    failed: 'Failed to save the settings',
  })

  useEffect(() => {
    // What is read later, as after a save, never replaces what stands here.
    if (!fresh || stored.current) return
    stored.current = fresh
    const { changes, before = fresh } = unsent.values
    const shown = changesUnder(fresh, before, changes)
    setCopy(shown)
    keep({ changes: changedFields(fresh, shown), before: fresh })
    loaded(fresh)
  }, [fresh, loaded, unsent.values, keep])

  const updateField: UpdateOrgSetting = useCallback(
    (key, value) => setCopy((current) => current && { ...current, [key]: value }),
    [],
  )

  return {
    settings: copy ?? DEFAULT_CLIENT_SETTINGS,
    updateField,
    isLoading: copy === null && !isError,
    /** Set when there is nothing to edit, for `LoadFailed`. */
    loadFailure: copy === null && isError ? { error, busy: isFetching, onRetry: refetch } : null,
  }
}
