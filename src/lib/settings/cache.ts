import { queryClient } from '@/lib/core/cache'
import { dailyLogTemplatesChanged } from '@/lib/daily-data/cache'
import { targetsChanged } from '@/lib/training-log/cache'
import type { OrgSettings } from './orgSettings'
import { orgSettingsKey } from './shell/cache'

/** By these every client's weeks are cut, their days judged and their carbohydrate counted, by the server too. */
const COUNTED_BY: (keyof OrgSettings)[] = ['weekDisplayCoachView', 'nutritionDeviationThreshold', 'carbDisplayBasis']

/** The organisation's settings were saved and are these now. */
export function orgSettingsChanged(orgId: string, settings: OrgSettings, changed: Partial<OrgSettings>) {
  queryClient.setQueryData(orgSettingsKey(orgId), settings)
  if (COUNTED_BY.some((key) => key in changed)) {
    // Goals, metrics, weeks, lists: hardly any figure of a client stays as it was read.
    void queryClient.invalidateQueries()
    return
  }
  void dailyLogTemplatesChanged(orgId)
  void targetsChanged()
}
