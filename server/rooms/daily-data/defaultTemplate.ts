import type { Store } from '../../store'
import { orgSettings, settingsOf } from '../settings/orgSettings'
import { dailyLogTemplates } from './records'

/** The template with the star is the one that new clients get, wherever it was chosen. */
export function setDefaultTemplate(store: Store, org_id: string, id: string | null) {
  for (const template of store.list(dailyLogTemplates, { org_id }, { without: ['fields_json', 'columns_json'] })) {
    const is_default = template.id === id
    if (template.is_default !== is_default) store.update(dailyLogTemplates, template.id, { is_default })
  }
  if (settingsOf(store, org_id).defaultDailyLogTemplateId === id) return
  const stored = store.get(orgSettings, org_id)
  const settings_json = { ...stored?.settings_json, defaultDailyLogTemplateId: id }
  store.put(orgSettings, { ...stored, id: org_id, org_id, settings_json })
}
