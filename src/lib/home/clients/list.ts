/*
 * Prepares clients for the list, then filters and sorts them. listedClients runs first and works
 * out health and namesakes once per client, so that filters and comparisons can read them without
 * computing them again. The option lists supply the values that ClientFilters and
 * CLIENT_COMPARISONS understand, so a value changed in one place has to change in the other.
 */
import { matchesSearch } from '@/lib/base/search'
import { canonicalWeekday, WEEKDAY_NAMES } from '@/lib/base/weekdays'
import { contactsOfNamesakes } from '@/lib/client/labels'
import type { Client, ClientType } from '@/lib/client/records'
import { type ClientHealth, clientHealth } from './health'

/** A client together with what the list looks at again and again. */
export interface ListedClient {
  /** Has a check-in day only while check-ins are asked. */
  client: Client
  health: ClientHealth
  /** The email of somebody who shares their name with another client. */
  toldApartBy?: string
}

export const ALL = 'all'

export interface ClientFilters {
  search: string
  /** Each "all" or one choice. */
  status: string
  day: string
  /**
   * A health level, compared with the overall level and not with either part of the breakdown.
   */
  health: string
  /**
   * The id of a tag, not its name.
   */
  tag: string
  type: ClientType
}

export const CLIENT_STATUS_OPTIONS = [
  { value: ALL, label: 'All Status' },
  { value: 'active', label: 'Active' },
  { value: 'paused', label: 'Paused' },
  { value: 'lead', label: 'Lead' },
  { value: 'archived', label: 'Archived' },
]

/**
 * "Lead or Paused" fits its level because only those two statuses lead to it. Archived clients are
 * at risk as well, but appear only when their status is chosen.
 */
export const HEALTH_FILTER_OPTIONS = [
  { value: ALL, label: 'All Health' },
  { value: 'on-track', label: 'On Track' },
  { value: 'needs-attention', label: 'Lead or Paused' },
  { value: 'at-risk', label: 'Gone quiet' },
  { value: 'none', label: 'No activity yet' },
]

export const CHECK_IN_DAY_OPTIONS = [
  { value: ALL, label: 'All Check In' },
  ...WEEKDAY_NAMES.map((day) => ({ value: day as string, label: day as string })),
]

/**
 * Check-ins count as asked unless the flag is exactly false, so a missing flag keeps the day. The
 * client is copied before its day is cleared, which leaves the caller's object unchanged.
 */
export function listedClients(clients: Client[]): ListedClient[] {
  // Needs the whole list at once, as namesakes can only be found by comparing clients with each
  // other.
  const contacts = contactsOfNamesakes(clients)
  return clients.map((client) => ({
    client: client.has_check_in === false ? { ...client, check_in_day: null } : client,
    health: clientHealth(client),
    toldApartBy: contacts.get(client.id),
  }))
}

/**
 * A client has to pass every filter, and the order is kept. "All" for the status still leaves
 * archived clients out; they show only when "archived" is chosen. A client without a type counts
 * as coaching, and one without tags fails any chosen tag.
 */
export function filterClients(clients: ListedClient[], filters: ClientFilters): ListedClient[] {
  const { search, status, day, health, tag, type } = filters
  return clients.filter(
    ({ client, health: { level } }) =>
      (status === ALL ? client.status !== 'archived' : client.status === status) &&
      (client.client_type ?? 'coaching') === type &&
      (day === ALL || client.check_in_day === day) &&
      (health === ALL || level === health) &&
      (tag === ALL || client.tags?.some((one) => one.id === tag)) &&
      matchesSearch(search, client.full_name, client.email, client.phone),
  )
}

/**
 * Has to be greater than 7, the rank of Sunday.
 */
const NO_DAY = 99

/** Monday 1 to Sunday 7; clients without a check-in day come after them. */
function weekdayRank(day: string | null | undefined): number {
  const weekday = canonicalWeekday(day)
  return weekday ? WEEKDAY_NAMES.indexOf(weekday) + 1 : NO_DAY
}

/**
 * Made once, because a sort calls the comparison many times.
 */
const byName = new Intl.Collator()
const silence = ({ client }: ListedClient) => client.days_since_activity ?? Number.MAX_SAFE_INTEGER

/**
 * Each compares in ascending order. Using satisfies instead of a type annotation keeps the exact
 * keys, from which ClientSortKey is made.
 */
export const CLIENT_COMPARISONS = {
  name: (a, b) => byName.compare(a.client.full_name, b.client.full_name),
  health: (a, b) => a.health.severity - b.health.severity,
  check_in_day: (a, b) => weekdayRank(a.client.check_in_day) - weekdayRank(b.client.check_in_day),
  last_contact: (a, b) => silence(a) - silence(b),
} satisfies Record<string, (a: ListedClient, b: ListedClient) => number>

export type ClientSortKey = keyof typeof CLIENT_COMPARISONS

interface ClientSortOption {
  value: ClientSortKey
  label: string
  orders?: { asc: string; desc: string }
}

/**
 * The texts in "orders" describe what the comparisons yield: descending by day, 99 for no day
 * comes before 7 for Sunday.
 */
export const CLIENT_SORT_OPTIONS: ClientSortOption[] = [
  { value: 'name', label: 'Name' },
  { value: 'health', label: 'Health', orders: { asc: 'Least worrying first', desc: 'Most worrying first' } },
  { value: 'check_in_day', label: 'Check-in day', orders: { asc: 'Monday first', desc: 'No day first, then Sunday' } },
  { value: 'last_contact', label: 'Last activity', orders: { asc: 'Latest first', desc: 'Longest silent first' } },
]
