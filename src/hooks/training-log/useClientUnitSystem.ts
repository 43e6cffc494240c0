import { useQuery } from '@tanstack/react-query'
import { useOrgSettings } from '@/hooks/settings/useOrgSettings'
import type { UnitSystem } from '@/lib/base/units'
import { clientQuery } from '@/lib/client/cache'

/** The units in which a client's training is shown: the client's own, else the organisation's. */
export function useClientUnitSystem(clientId: string | null | undefined, orgId: string | null | undefined): UnitSystem {
  const client = useQuery(clientQuery(clientId ?? '')).data
  const settings = useOrgSettings(orgId).data
  return client?.unit_system || settings?.unitSystem || 'metric'
}
