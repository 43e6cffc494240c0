/*
 * Writes a daily message to coaches who have switched it on, about the clients that need them. The
 * job picks the users whose local time has come, marks their day as done, and then goes through
 * the organisations they coach in. For each one with something to say, the text is stored as a
 * turn of the assistant in a lasting thread and its first line is pushed. The entries are those of
 * the coach's home page; on one weekday the minutes saved and, with consent, ideas for posts are
 * added.
 */
import { clientLocalNow } from '@/lib/base/clientDates'
import { firstNameOf } from '@/lib/base/names'
import { pluralize } from '@/lib/base/text'
import { type NeedsYouEntry, visibleByScore } from '@/lib/home/needsYou'
import { formatMinutesSaved } from '@/lib/settings/assistantTexts'
import { coachMemberships } from '../../access'
import { users } from '../../accounts'
import type { Call } from '../../app'
import { job } from '../../jobs'
import { hasCome, tell } from '../../push'
import type { Store } from '../../store'
import { isSuspended } from '../../workspaces'
import { coachedClients } from '../home/clients'
import { timeZoneOf } from '../home/coachSettings'
import { needsYou } from '../home/needsYou'
import { timeSaved } from './health'
import { type AiPreferences, aiPreferences, type TurnRow, threads, turns } from './records'
import { contentIdeas, DEFAULT_DIGEST } from './settings'

/**
 * Part of the search for the thread: with another title the next digest would open a new thread
 * instead of continuing the old one.
 */
const TITLE = 'Daily digest'

/** Everything that the digest asks is asked in the coach's name, so it sees no more than they do. */
const callOf = (store: Store, userId: string, now: Date, workingIn?: string) =>
  ({ store, user: store.must(users, userId), now, workingIn, query: {} }) as unknown as Call

/** Once a day, at the time and in the place of the coach who wants it. */
export const sendDigests = job({
  name: 'Daily digests',
  everySeconds: 30,
  due: ({ store, now }) => {
    // Preferences are stored under the user's id, which is why it serves for the time zone, too.
    const wanted = store.list(aiPreferences).filter(({ id, digest, digest_sent_on, digest_too_late_on }) => {
      if (!digest?.enabled) return false
      const zone = timeZoneOf(store, id)
      const { date } = clientLocalNow(zone, now)
      // Rules out this one local date, whatever the hour; on the next date the mark no longer
      // matches.
      if (digest_too_late_on === date) return false
      const { send_at } = { ...DEFAULT_DIGEST, ...digest }
      // Dates written as year, month and day compare correctly as text, and the empty text for
      // "never sent" comes before all of them. The time is cut to hours and minutes.
      return (digest_sent_on ?? '') < date && hasCome({ zone, date, time: send_at.slice(0, 5) }, now)
    })
    return wanted.map(({ id }) => id)
  },
  each: ({ store, now }, id) => {
    const preferences = store.must(aiPreferences, id)
    const { date } = clientLocalNow(timeZoneOf(store, id), now)
    // Marked before any text is made, and also when no organisation yields one. Otherwise the
    // coach would be due again at the next run, 30 seconds later.
    store.put(aiPreferences, { ...preferences, digest_sent_on: date })
    // The organisations are found without a workplace; each digest is then asked for within one of
    // them.
    for (const { org_id } of coachMemberships(callOf(store, id, now))) {
      const digest = !isSuspended(store, org_id) && digestOf(callOf(store, id, now, org_id), preferences, date)
      if (!digest) continue
      // The same fields search for the thread and create it, so what is created today is found
      // tomorrow.
      const about = { org_id, user_id: id, client_id: null, title: TITLE }
      const thread = store.first(threads, about) ?? store.insert(threads, about)
      store.insert(turns, { thread_id: thread.id, role: 'assistant', lookups: [], ...digest })
      // The newest conversation stands first.
      store.update(threads, thread.id, {})
      tell(store, id, org_id, {
        title: TITLE,
        body: digest.content.split('\n', 1)[0]!,
        url: '/',
        tag: `digest-${org_id}`,
      })
    }
  },
})

/** Nothing on a day without anything to say. */
function digestOf(
  call: Call,
  { digest, content_consent }: AiPreferences,
  date: string,
): Pick<TurnRow, 'content' | 'client_ids'> | undefined {
  if (coachedClients(call).length === 0) return undefined
  const { max_items, include_positives, weekly_dow } = { ...DEFAULT_DIGEST, ...digest }
  // An entry without categories counts as good news, too, since `every` holds for an empty list.
  const isGoodNews = ({ categories }: NeedsYouEntry) => categories.every((category) => category === 'wins')
  // Filtered before it is cut, so good news that isn't wanted takes up no place. With 7 entries
  // left and 5 at most, 5 are listed, 2 are "more", and the greeting says 7.
  const all = visibleByScore(needsYou(call).items).filter((entry) => include_positives || !isGoodNews(entry))
  const shown = all.slice(0, max_items)
  const more = all.length - shown.length
  // The date is already the coach's own. Read at noon UTC it keeps its weekday, wherever the
  // server runs.
  const isWeekly = new Date(`${date}T12:00:00Z`).getUTCDay() === weekly_dow
  if (shown.length === 0 && !isWeekly) return undefined

  const name = firstNameOf(call.user!.name)
  const head =
    shown.length > 0
      ? `Good morning, ${name}. ${pluralize(all.length, 'client')} to look at today.`
      : `Good morning, ${name}. Nobody needs you today.`
  const lines = [...shown.map(lineOf), ...(more > 0 ? [`• and ${more} more on the dashboard`] : [])]
  // Without lines or weekly text the part is empty or false and drops out, leaving no blank
  // paragraph.
  const parts = [head, lines.join('\n'), isWeekly && weekText(call, Boolean(content_consent))]
  return { content: parts.filter(Boolean).join('\n\n'), client_ids: shown.map(({ client_id }) => client_id) }
}

/**
 * Reasons carry marks for bold type, which are taken out for plain text.
 */
const lineOf = ({ client_name, reasons }: NeedsYouEntry) =>
  `• ${client_name}: ${reasons.map(({ text }) => text?.replaceAll('**', '')).join('; ')}`

function weekText(call: Call, hasConsent: boolean): string {
  const saved = `Suggestions saved you ${formatMinutesSaved(timeSaved(call).week.net_minutes)} this week.`
  const ideas = hasConsent ? contentIdeas(call, 30, 5) : []
  if (ideas.length === 0) return saved
  return `${saved}\n\nIdeas for posts:\n${ideas.map(({ title, evidence }) => `• ${title} (${evidence})`).join('\n')}`
}
