/** The keys stand in URLs. Two of them mislead: `cockpit` is the tab Progress, and `progress` is Metrics. */
export const CLIENT_TABS = [
  { key: 'overview', label: 'Dashboard', hint: 'Setup, goals, notes' },
  { key: 'cockpit', label: 'Progress', hint: 'Daily data, check-ins, photos' },
  { key: 'calendar', label: 'Calendar', hint: 'Plan days and activities' },
  { key: 'training', label: 'Training', hint: 'Programs and workouts' },
  { key: 'nutrition', label: 'Nutrition', hint: 'Meal plans' },
  { key: 'supplements', label: 'Supplements', hint: 'Supplement plans' },
  { key: 'roadmap', label: 'Roadmap', hint: 'Phases and timeline' },
  { key: 'progress', label: 'Metrics', hint: 'Weight and measurements' },
  { key: 'brief', label: 'Brief', hint: 'Who the client is' },
] as const

export type ClientTabKey = (typeof CLIENT_TABS)[number]['key']

/** What a URL names, or the first tab. */
export const normalizeClientTab = (value: string | null): ClientTabKey =>
  CLIENT_TABS.find((tab) => tab.key === value)?.key ?? 'overview'
