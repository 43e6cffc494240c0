import { useMutation, useQuery } from '@tanstack/react-query'
import { saveClientCycleSettings } from '@/lib/progress/api'
import { clientCycleSettingsChanged, clientCycleSettingsQuery } from '@/lib/progress/cache'
import type { ClientCycleSettings } from '@/lib/progress/cycleSettings'

/** Whether and how a client's cycle is followed; null when it was never set up. */
export const useClientCycleSettings = (clientId: string | null | undefined, enabled = true) =>
  useQuery({ ...clientCycleSettingsQuery(clientId), enabled: enabled && Boolean(clientId) })

export const useSaveClientCycleSettings = () =>
  useMutation({
    mutationFn: ({ client_id, ...settings }: Pick<ClientCycleSettings, 'client_id'> & Partial<ClientCycleSettings>) =>
      saveClientCycleSettings(client_id, settings),
    meta: { failed: 'Failed to save the cycle settings' },
    onSuccess: (settings) => clientCycleSettingsChanged(settings.client_id),
  })
