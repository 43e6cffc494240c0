import { z } from 'zod'
import { isSameValue } from '@/lib/base/sameValue'
import { DEFAULT_CLIENT_SETTINGS, type OrgSettings } from '@/lib/settings/orgSettings'
import { memberOf } from '../../access'
import { clients } from '../../accounts'
import { route } from '../../app'
import { freeForm } from '../../fields'
import { organisationAsked } from '../../resource'
import { allowMinute } from '../../store/timeLimit'
import { keepingPlaces } from '../client-training/weekStart'
import { setDefaultTemplate } from '../daily-data/defaultTemplate'
import { orgDefaultsChanged } from '../goals/targets'
import { coreVitals, orgSettings, settingsOf } from './orgSettings'
import './branding'
import './domainCheck'
import './invitations'
import './notices/arrivals'
import './notices/closings'
import './profiles'
import './team'

route('GET', '/org-settings', (call) => {
  const orgId = organisationAsked(call)
  memberOf(call, orgId)
  return call.store.get(orgSettings, orgId)
})

const settingsBody = z.object({
  org_id: z.string(),
  // Only what the server itself works with is judged; the rest is the screens' own.
  settings_json: freeForm(
    100,
    z.looseObject({
      coreVitals: coreVitals.optional(),
      unitSystem: z.enum(['metric', 'imperial']).optional(),
      nutritionDeviationThreshold: z.number().min(1).max(50).optional(),
      weekDisplayCoachView: z.enum(['monday_sunday', 'checkin_to_checkin']).optional(),
    }),
  ),
})

route('PUT', '/org-settings', 'member', (call) => {
  const { org_id, settings_json } = settingsBody.parse(call.body)
  // The first member who opens a page of a new organisation saves its defaults, whoever that is.
  const wanted = { ...DEFAULT_CLIENT_SETTINGS, ...settings_json }
  const areDefaults = isSameValue(wanted, DEFAULT_CLIENT_SETTINGS)
  memberOf(call, org_id, areDefaults && !call.store.get(orgSettings, org_id) ? 'member' : 'coach')
  const before = settingsOf(call.store, org_id)
  // All clients at once: a workout that is logged in between would count in the wrong week.
  if (wanted.weekDisplayCoachView !== before.weekDisplayCoachView) allowMinute()
  const saved = keepingPlaces(call, call.store.list(clients, { org_id }), () =>
    call.store.put(orgSettings, {
      id: org_id,
      org_id,
      settings_json: settings_json as Partial<OrgSettings>,
      updated_at: call.now.toISOString(),
    }),
  )
  orgDefaultsChanged(call, org_id, before)
  const { defaultDailyLogTemplateId } = settingsOf(call.store, org_id)
  if (defaultDailyLogTemplateId !== before.defaultDailyLogTemplateId) {
    setDefaultTemplate(call.store, org_id, defaultDailyLogTemplateId)
  }
  return saved
})
