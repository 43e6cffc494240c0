import { useMutation, useQuery } from '@tanstack/react-query'
import { type WeekDisplay, weekStartIndex } from '@/lib/base/weekStart'
import { fetchClient, updateClient } from '@/lib/client/api'
import { clientChanged } from '@/lib/client/cache'
import { queryClient } from '@/lib/core/cache'
import { useOrgSettings } from './useOrgSettings'

/** How this client's weeks run: by the client's own choice, else by the organisation's. */
export function useClientWeekDisplay(clientId: string | null | undefined, orgId: string | null | undefined) {
  const organisationMode = useOrgSettings(orgId).data?.weekDisplayCoachView ?? 'monday_sunday'
  const queryKey = ['client-week-display', clientId]
  const { data: client, isLoading } = useQuery({
    queryKey,
    queryFn: async () => {
      const { week_display, check_in_day } = await fetchClient(clientId as string)
      return { weekDisplay: week_display || null, checkInDay: check_in_day || null }
    },
    enabled: Boolean(clientId),
  })
  const { mutate } = useMutation({
    mutationFn: (mode: WeekDisplay | null) => updateClient(clientId as string, { week_display: mode }),
    meta: { failed: 'Failed to change the week display' },
    // The client's record names the mode too, and weeks elsewhere are counted by it.
    onSuccess: () => Promise.all([queryClient.invalidateQueries({ queryKey }), clientChanged(clientId as string)]),
  })

  const mode = client?.weekDisplay ?? organisationMode
  return {
    mode,
    weekStartsOn: weekStartIndex(mode, client?.checkInDay),
    isOverridden: Boolean(client?.weekDisplay),
    isLoading,
    update: (newMode: WeekDisplay) => mutate(newMode),
    reset: () => mutate(null),
  }
}
