import { useMutation, useQuery } from '@tanstack/react-query'
import { useMemo } from 'react'
import { useOrgSettings } from '@/hooks/settings/useOrgSettings'
import { fetchClient, updateClient } from '@/lib/client/api'
import { clientChanged, clientQuery } from '@/lib/client/cache'
import { clientDailyLogChanged } from '@/lib/daily-data/cache'
import { CORE_VITALS_FALLBACK, effectiveCoreVitals, enabledVitals } from '@/lib/goals/coreVitals'
import type { CoreVitals } from '@/lib/settings/orgSettings'
import { loadOrgSettings } from '@/lib/settings/shell/api'
import { targetsChanged } from '@/lib/training-log/cache'

/** What the client's own vitals become: null to follow the organisation again, or an edit of those in force. */
export type VitalsChange = CoreVitals | null | ((current: Required<CoreVitals>) => CoreVitals)

/** The daily vitals of a client: the organisation's defaults under the client's own. */
export function useClientCoreVitals(clientId: string, orgId: string) {
  const client = useQuery(clientQuery(clientId))
  const settings = useOrgSettings(orgId)
  const orgDefaults = settings.data?.coreVitals ?? CORE_VITALS_FALLBACK
  const own = client.data?.core_vitals_json
  const effective = useMemo(() => effectiveCoreVitals(own, orgDefaults), [own, orgDefaults])

  const updateClientOverrides = useMutation({
    // One after another, each on what the server has then: two quick edits don't undo each other.
    scope: { id: `core-vitals:${clientId}` },
    mutationFn: async (change: VitalsChange) =>
      updateClient(clientId, {
        core_vitals_json: typeof change === 'function' ? change(await readVitals(clientId, orgId)) : change,
        core_vitals_updated_at: new Date().toISOString(),
      }),
    meta: { failed: 'Failed to save the daily targets' },
    onSuccess: () => Promise.all([clientChanged(clientId), targetsChanged(clientId), clientDailyLogChanged(clientId)]),
  })

  return {
    vitals: useMemo(() => enabledVitals(effective), [effective]),
    enabledKeys: effective.enabled,
    targets: effective.targets,
    orgDefaults,
    isLoading: client.isLoading || settings.isLoading,
    isFailed: (client.isError && !client.data) || (settings.isError && !settings.data),
    reload: () => Promise.all([client.refetch(), settings.refetch()]),
    updateClientOverrides,
  }
}

async function readVitals(clientId: string, orgId: string) {
  const [client, settings] = await Promise.all([fetchClient(clientId), loadOrgSettings(orgId)])
  return effectiveCoreVitals(client.core_vitals_json, settings.coreVitals)
}
