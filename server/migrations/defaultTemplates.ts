import { groupBy } from '@/lib/base/objects'
import { setDefaultTemplate } from '../rooms/daily-data/defaultTemplate'
import { dailyLogTemplates } from '../rooms/daily-data/records'
import { settingsOf } from '../rooms/settings/orgSettings'
import type { Store } from '../store'

/** The settings and the star could name two daily logs. What new clients got holds; without one, the star keeps its word. */
export function settleDefaultTemplates(store: Store) {
  for (const [org_id, templates] of groupBy(store.list(dailyLogTemplates), (template) => template.org_id)) {
    const chosen = settingsOf(store, org_id).defaultDailyLogTemplateId
    const usual = templates.find(({ id }) => id === chosen) ?? templates.find(({ is_default }) => is_default)
    setDefaultTemplate(store, org_id, usual?.id ?? null)
  }
}
