/*
 * Saves the settings object it is given without comparing it with what is stored, then tells the
 * cache which organisation changed, without the new values.
 */
import { useMutation } from '@tanstack/react-query'
import { orgSettingsChanged } from '@/lib/settings/cache'
import type { OrgSettings } from '@/lib/settings/orgSettings'
import { saveOrgSettings } from '@/lib/settings/shell/api'

/** Saves a whole settings object. */
export const useUpdateOrgSettings = (orgId: string) =>
  useMutation({
    mutationFn: (settings: OrgSettings) => saveOrgSettings(orgId, settings),
    meta: { failed: 'Failed to save the settings' },
    onSuccess: () => orgSettingsChanged(orgId),
  })
