import { useQuery } from '@tanstack/react-query'
import { clientCycleSettingsQuery } from '@/lib/progress/cache'

/** Whether and how a client's cycle is followed; null when it was never set up. */
export const useClientCycleSettings = (clientId: string | null | undefined, enabled = true) =>
  useQuery({ ...clientCycleSettingsQuery(clientId), enabled: enabled && Boolean(clientId) })
