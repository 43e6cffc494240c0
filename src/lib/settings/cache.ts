import { queryClient } from '@/lib/core/cache'
import { targetsChanged } from '@/lib/training-log/cache'
import type { OrgSettings } from './orgSettings'
import { orgSettingsKey } from './shell/cache'

/** By these every client's weeks are cut and their days are judged. */
const JUDGED_BY: (keyof OrgSettings)[] = ['weekDisplayCoachView', 'nutritionDeviationThreshold']

/** The organisation's settings were saved and are these now. */
export function orgSettingsChanged(orgId: string, settings: OrgSettings, changed: Partial<OrgSettings>) {
  queryClient.setQueryData(orgSettingsKey(orgId), settings)
  void queryClient.invalidateQueries({ queryKey: orgSettingsKey(orgId) })
  void targetsChanged()
  if (!JUDGED_BY.some((key) => key in changed)) return
  void queryClient.invalidateQueries({ queryKey: ['client-effective-metrics'] })
}
