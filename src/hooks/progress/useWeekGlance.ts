import { useQuery } from '@tanstack/react-query'
import type { IsoDay } from '@/lib/base/dates'
import { weekGlanceQuery } from '@/lib/progress/glance/cache'
import type { GlanceSettings } from '@/lib/progress/glance/settings'

/** A client's week, or their current one for null. The old figures stay until those of another week are there. */
export const useWeekGlance = (clientId: string, settings: GlanceSettings, week: IsoDay | null) =>
  useQuery(weekGlanceQuery(clientId, settings, week))
