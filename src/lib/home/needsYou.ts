export type NeedsYouCategory = 'quiet' | 'drop' | 'body' | 'wins'

export interface NeedsYouReason {
  category: NeedsYouCategory
  short?: string | null
  /** May mark bold runs between pairs of "**". */
  text?: string | null
  since_days?: number | null
  /** The workouts after which the client reported it: a further one is news, also to who has seen these. */
  log_ids?: string[]
}

/** A client who needs the coach today, and why. */
export interface NeedsYouEntry {
  client_id: string
  client_name: string
  avatar_url: string | null
  categories: NeedsYouCategory[]
  reasons: NeedsYouReason[]
  since_days: number | null
  /** Higher comes first. */
  score: number
  /** Hidden by the coach for today. */
  hidden?: boolean
  reason?: string | null
  /** The figures behind the entry. */
  signals: string[]
  suggested_action?: string | null
}

export interface NeedsYouData {
  /** Hidden ones included. */
  items: NeedsYouEntry[]
  /** Visible entries of each category. */
  counts: Record<NeedsYouCategory, number>
  hidden_count: number
  total_clients: number
  for_date: string
  headline?: string | null
  ai_wording?: boolean
}

export const NEEDS_YOU_CATEGORIES = [
  { key: 'quiet', label: 'Gone quiet', short: 'Quiet', tone: 'info' },
  { key: 'drop', label: 'Consistency down', short: 'Consistency', tone: 'warning' },
  { key: 'body', label: 'Body', short: 'Body', tone: 'danger' },
  { key: 'wins', label: 'Wins', short: 'Win', tone: 'success' },
] as const satisfies { key: NeedsYouCategory; label: string; short: string; tone: string }[]

export const categoryOf = (key: NeedsYouCategory) => NEEDS_YOU_CATEGORIES.find((category) => category.key === key)

/** The most urgent first; equal ones as the server sent them. */
export const visibleByScore = (items: NeedsYouEntry[]) =>
  items.filter((item) => !item.hidden).sort((a, b) => b.score - a.score)

export const entriesInCategory = (items: NeedsYouEntry[], category: NeedsYouCategory) =>
  items.filter((item) => item.categories.includes(category))

export const countCategories = (items: NeedsYouEntry[]) =>
  Object.fromEntries(
    NEEDS_YOU_CATEGORIES.map(({ key }) => [key, entriesInCategory(items, key).length]),
  ) as NeedsYouData['counts']

/** The three to begin with. Good news can wait. */
export const startHereEntries = (items: NeedsYouEntry[]) =>
  visibleByScore(items)
    .filter((item) => item.categories.some((category) => category !== 'wins'))
    .slice(0, 3)

export const isWinsOnly = ({ categories }: NeedsYouEntry) =>
  categories.length > 0 && categories.every((category) => category === 'wins')

export function reasonLabel({ short, text }: NeedsYouReason): string {
  if (short) return short
  const [first = '', ...rest] = text ?? ''
  return first.toUpperCase() + rest.join('')
}

export const allReasonsText = ({ reasons }: NeedsYouEntry) => reasons.map(reasonLabel).join(' · ')

const firstReason = ({ reasons }: NeedsYouEntry, category: NeedsYouCategory) =>
  reasons.find((reason) => reason.category === category)

export function categoryReasonText(item: NeedsYouEntry, category: NeedsYouCategory): string {
  const reason = firstReason(item, category)
  return reason ? reasonLabel(reason) : allReasonsText(item)
}

/** How long it has been going on: for a category, as far as its reason says so. */
export const sinceDaysOf = (item: NeedsYouEntry, category?: NeedsYouCategory | null) =>
  (category && firstReason(item, category)?.since_days) ?? item.since_days

/** "today", "3d", "2w", "4mo"; nothing when it isn't known. */
export function formatSinceDays(days: number | null | undefined): string {
  if (days === null || days === undefined) return ''
  if (days <= 0) return 'today'
  if (days < 14) return `${days}d`
  return days < 60 ? `${Math.round(days / 7)}w` : `${Math.round(days / 30)}mo`
}

/** Splits a text at its pairs of "**"; a text with an odd one stays as it is. */
export function splitBoldMarkup(text: string): { text: string; bold: boolean }[] {
  const pieces = text.split('**')
  if (pieces.length % 2 === 0) return [{ text, bold: false }]
  return pieces.map((piece, index) => ({ text: piece, bold: index % 2 === 1 })).filter((piece) => piece.text !== '')
}

/** The list after hiding a client for today, or showing them again, with its counts in step. */
export function withHidden(data: NeedsYouData, clientId: string, hidden: boolean): NeedsYouData {
  const items = data.items.map((item) => (item.client_id === clientId ? { ...item, hidden } : item))
  const visible = items.filter((item) => !item.hidden)
  return { ...data, items, counts: countCategories(visible), hidden_count: items.length - visible.length }
}
