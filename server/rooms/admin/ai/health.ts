/*
 * Shows an operator how each coach receives each kind of suggestion. Judged suggestions are
 * grouped by feature, account and judge, and stateOf and minutesSaved turn each group into one
 * row.
 */
import { groupBy } from '@/lib/base/objects'
import { organizations, users } from '../../../accounts'
import { route } from '../../../app'
import { FEATURES, type Judged, minutesSaved, stateOf } from '../../assistant/features'
import { type SuggestionRow, suggestions } from '../../assistant/records'

const STATE_NAMES = { active: 'healthy', throttled: 'throttled', silenced: 'muted' }

/** What each coach makes of each kind of suggestion, the least wanted first. */
route('GET', '/admin/ai/features', 'operator', ({ store }) => {
  // Pending ones are left out, as nobody has judged them yet. The rest come latest judgement
  // first, and each group keeps that order for stateOf.
  const judged = store
    .list(suggestions, {}, { order: '-judged_at' })
    .filter((one): one is SuggestionRow & Judged => one.status !== 'pending')
  // As JSON the three parts can't run into each other, and a missing judge stays distinct. The
  // same text serves as the row's id.
  const groups = groupBy(judged, ({ feature, org_id, judged_by }) => JSON.stringify([feature, org_id, judged_by]))
  const feature_health = [...groups].map(([id, own]) => {
    const { feature, org_id, judged_by } = own[0]!
    const { state, sample_size, reject_rate } = stateOf(own)
    return {
      id,
      feature: FEATURES[feature]?.name ?? feature,
      org_name: store.get(organizations, org_id)?.name ?? null,
      user_name: (judged_by && store.get(users, judged_by)?.name) || null,
      state: STATE_NAMES[state],
      reject_rate: reject_rate ?? 0,
      edit_rate: own.filter(({ status }) => status === 'approved_with_edit').length / own.length,
      sample_size,
      net_minutes: Math.round(minutesSaved(feature, own)),
    }
  })
  return {
    feature_health: feature_health.sort((a, b) => b.reject_rate - a.reject_rate || b.sample_size - a.sample_size),
  }
})
