import { useQuery } from '@tanstack/react-query'
import { useOrgId } from '@/hooks/core/useOrgId'
import { DEFAULT_CLIENT_SETTINGS, type OrgSettings } from '@/lib/settings/orgSettings'
import { loadOrgSettings } from '@/lib/settings/shell/api'
import { orgSettingsKey } from '@/lib/settings/shell/cache'

/** The settings of an organisation over the defaults; no data while they load or when they fail. */
export const useOrgSettings = (orgId: string | null | undefined) =>
  useQuery({
    queryKey: orgSettingsKey(orgId),
    queryFn: () => loadOrgSettings(orgId ?? ''),
    enabled: Boolean(orgId),
    // Read everywhere, down to each section of a workout, and seldom changed.
    staleTime: 5 * 60_000,
  })

/** The settings in force here and now: the current organisation's, or the defaults. */
export function useCurrentOrgSettings(): OrgSettings {
  const orgId = useOrgId()
  return useOrgSettings(orgId).data ?? DEFAULT_CLIENT_SETTINGS
}
