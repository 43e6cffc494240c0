/*
 * Works out how a client's weeks run from two reads, the client's record and the organisation's
 * settings, and lets the client's choice be set or taken back. Without a choice the organisation's
 * mode applies, and Monday to Sunday as long as that is unknown too. After a write, the query here
 * and other caches that depend on the week are told.
 */
import { useMutation, useQuery } from '@tanstack/react-query'
import { type WeekDisplay, weekStartIndex } from '@/lib/base/weekStart'
import { fetchClient, updateClient } from '@/lib/client/api'
import { clientChanged } from '@/lib/client/cache'
import { queryClient } from '@/lib/core/cache'
import { effectiveMetricsChanged } from '@/lib/metrics/cache'
import { targetsChanged } from '@/lib/training-log/cache'
import { useOrgSettings } from './useOrgSettings'

/** How this client's weeks run: by the client's own choice, else by the organisation's. */
export function useClientWeekDisplay(clientId: string | null | undefined, orgId: string | null | undefined) {
  const settings = useOrgSettings(orgId)
  const organisationMode = settings.data?.weekDisplayCoachView ?? 'monday_sunday'
  const queryKey = ['client-week-display', clientId]
  const { data: client, isLoading } = useQuery({
    queryKey,
    queryFn: async () => {
      // Empty values become null, since the `??` that picks the mode would take an empty string
      // for a choice.
      const { week_display, check_in_day } = await fetchClient(clientId as string)
      return { weekDisplay: week_display || null, checkInDay: check_in_day || null }
    },
    enabled: Boolean(clientId),
  })
  const { mutate } = useMutation({
    mutationFn: (mode: WeekDisplay | null) => updateClient(clientId as string, { week_display: mode }),
    meta: { failed: 'Failed to change the week display' },
    // The client's record names the mode too, and what is told by the week begins on another day.
    onSuccess: () =>
      Promise.all([
        queryClient.invalidateQueries({ queryKey }),
        clientChanged(clientId as string),
        targetsChanged(clientId as string),
        effectiveMetricsChanged(clientId as string),
      ]),
  })

  // Until the client is read this is the organisation's mode, so it may still change while
  // `isLoading` is true.
  const mode = client?.weekDisplay ?? organisationMode
  return {
    mode,
    weekStartsOn: weekStartIndex(mode, client?.checkInDay),
    isOverridden: Boolean(client?.weekDisplay),
    isLoading: isLoading || settings.isLoading,
    update: (newMode: WeekDisplay) => mutate(newMode),
    reset: () => mutate(null),
  }
}
