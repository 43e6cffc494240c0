/**
 * The kinds of suggestion. `saves` are the minutes that an accepted one spares the coach, `reads` those that every one
 * costs to read; an edited one saves half.
 */
export const FEATURES = {
  client_notes: { name: 'Suggested notes', saves: 3, reads: 0.3 },
  checkin_preread: { name: 'Check-in summary', saves: 4, reads: 0.5 },
  draft_reply: { name: 'Draft replies', saves: 4, reads: 0.5 },
  onboarding_digest: { name: 'Welcome messages', saves: 5, reads: 0.5 },
  periodization: { name: 'Progression and deload', saves: 6, reads: 0.5 },
  recipe_macros: { name: 'Recipe macros', saves: 4, reads: 0.5 },
  program_draft: { name: 'Program drafts', saves: 30, reads: 5 },
  migration_parse: { name: 'Programs from text', saves: 30, reads: 5 },
  content_suggestions: { name: 'Content ideas', saves: 10, reads: 0.5 },
  template_learning: { name: 'Template changes', saves: 5, reads: 0.5 },
  wearables: { name: 'Recovery hints', saves: 2, reads: 0.2 },
} as const

export type FeatureKey = keyof typeof FEATURES

/** What this server proposes by itself; and what else it makes, when a coach asks. Other kinds are only in what was brought along. */
export const PROPOSED: readonly string[] = ['client_notes', 'onboarding_digest'] satisfies FeatureKey[]
export const MADE: readonly string[] = [...PROPOSED, 'checkin_preread', 'migration_parse']

export interface Judged {
  status: 'approved' | 'approved_with_edit' | 'rejected'
}

const SILENCED_FROM = 0.8
const THROTTLED_FROM = 0.5
/** Below this many judged suggestions no share means anything. */
const ENOUGH_JUDGED = 10

/**
 * Whether a kind of suggestion still speaks up, judged by the latest decisions of the coach since they last switched it on.
 * Its figures are about all.
 */
export function stateOf(judged: Judged[], sinceSwitchedOn = judged) {
  const latest = sinceSwitchedOn.slice(0, 30)
  const share = latest.length >= ENOUGH_JUDGED ? rejectedOf(latest) : 0
  const state = share >= SILENCED_FROM ? 'silenced' : share >= THROTTLED_FROM ? 'throttled' : 'active'
  return { state, sample_size: judged.length, reject_rate: judged.length > 0 ? rejectedOf(judged) : null } as const
}

const rejectedOf = (judged: Judged[]) => judged.filter(({ status }) => status === 'rejected').length / judged.length

export function minutesSaved(feature: FeatureKey, judged: Judged[]): number {
  const { saves, reads } = FEATURES[feature]
  const worth = { approved: saves, approved_with_edit: saves / 2, rejected: 0 }
  return judged.reduce((sum, one) => sum + worth[one.status] - reads, 0)
}
