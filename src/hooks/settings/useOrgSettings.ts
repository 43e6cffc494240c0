import { useQuery } from '@tanstack/react-query'
import { useOrgId } from '@/hooks/core/useOrgId'
import { DEFAULT_CLIENT_SETTINGS, type OrgSettings } from '@/lib/settings/orgSettings'
import { orgSettingsQuery } from '@/lib/settings/shell/cache'

/** The settings of an organisation over the defaults; no data while they load or when they fail. */
export const useOrgSettings = (orgId: string | null | undefined) => useQuery(orgSettingsQuery(orgId))

/** The settings in force here and now: the current organisation's, or the defaults. */
export function useCurrentOrgSettings(): OrgSettings {
  const orgId = useOrgId()
  return useOrgSettings(orgId).data ?? DEFAULT_CLIENT_SETTINGS
}
