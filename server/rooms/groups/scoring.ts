import { clientLocalDate } from '@/lib/base/clientDates'
import { type DayRange, daysBetween, type IsoDay, shiftIsoDate } from '@/lib/base/dates'
import { sumOf, toTenth } from '@/lib/base/numbers'
import type { GroupPointsEntry, GroupPointsRule } from '@/lib/groups/records'
import { isWithinTolerance, resolveTolerancePct } from '@/lib/nutrition/macroStatus'
import { type ClientRow, clients } from '../../accounts'
import { cachedByOwner } from '../../cache'
import { targetDays } from '../../engines/days'
import type { DayValues } from '../../engines/dayValues'
import type { Store } from '../../store'
import { habitEntries } from '../daily-data/records'
import { cameOnTime, plannedCheckIns } from '../forms/checkIns'
import { targetsOf } from '../goals/targets'
import { clientValues, EVER } from '../metrics/values'
import { settingsOf } from '../settings/orgSettings'
import { loggedWork } from '../training-log/loggedWork'
import type { GroupRow, MemberRow } from './records'

/*
 * The points of a challenge's automatic rules are not stored: they follow from what clients logged, so a corrected
 * log or a changed rule counts at once. A rule is met once a day at most.
 */

interface Contestant {
  store: Store
  client: ClientRow
  span: DayRange
  /** The days of the challenge on which anything is known. */
  values: Map<IsoDay, DayValues>
}

/** Adding up the food and habits of a hundred members takes a second, and most have logged nothing since. */
const valuesSince = (firstDay: (now: Date) => IsoDay) =>
  cachedByOwner((store, clientIds, now) => {
    const days = { from: firstDay(now), to: EVER.to }
    return new Map(clientIds.map((id) => [id, clientValues(store, { id }, days)]))
  })

/** Most challenges are over within a year. Some groups count for ever. */
const aYearAgo = (now: Date) => shiftIsoDate(now.toISOString().slice(0, 10), -370)
const valuesOfAYear = valuesSince(aYearAgo)
const allValues = valuesSince(() => EVER.from)

function valuesIn(store: Store, client: ClientRow, { from, to }: DayRange, now: Date) {
  const valuesOf = from >= aYearAgo(now) ? valuesOfAYear : allValues
  const values = valuesOf(store, [client.id], now)(client.id) ?? new Map<IsoDay, DayValues>()
  return new Map([...values].filter(([day]) => day >= from && day <= to))
}

/** The days on which a client met a rule. */
type Judge = (contestant: Contestant, rule: GroupPointsRule) => IsoDay[]

const daysWith = ({ values }: Contestant, isMet: (day: DayValues) => boolean) =>
  [...values].filter(([, day]) => isMet(day)).map(([date]) => date)

const reaches =
  (metric: string, usualTarget: number, habit_key?: string): Judge =>
  (contestant, rule) => {
    const { store, client, span, values } = contestant
    const target = rule.target_value ?? usualTarget
    const own = { client_id: client.id, habit_key, recorded_date: span }
    // Some clients are asked for it as a habit. What was measured comes first: a coach may have corrected it.
    const answered = habit_key ? store.pick(habitEntries, own, ['recorded_date', 'value']) : []
    return [
      ...daysWith(contestant, (day) => (day[metric]?.value ?? 0) >= target),
      ...answered
        .filter(({ recorded_date, value }) => !values.get(recorded_date)?.[metric] && (value ?? 0) >= target)
        .map(({ recorded_date }) => recorded_date),
    ]
  }

const JUDGES: Record<string, Judge> = {
  workout_done: ({ store, client, span }) => loggedWork(store, client.id, span).map((log) => log.log_date),
  nutrition_logged: (contestant) =>
    daysWith(contestant, (day) => ['sys-calories', 'sys-protein', 'sys-carbs', 'sys-fats'].every((key) => day[key])),
  nutrition_targets_hit: ({ store, client, values }) => {
    const usualTolerance = settingsOf(store, client.org_id).nutritionDeviationThreshold
    const known = [...values.keys()].sort()
    const goals = known.length > 0 ? targetDays(targetsOf(store, client), known[0]!, known.at(-1)!) : []
    const goalOf = new Map(goals.map(({ date, nutrition }) => [date, nutrition]))
    return known.filter((date) => {
      const eaten = values.get(date)!['sys-calories']?.value ?? 0
      const goal = goalOf.get(date)
      return isWithinTolerance(eaten, goal?.calories, resolveTolerancePct(goal, usualTolerance))
    })
  },
  steps_hit: reaches('sys-steps', 10_000, 'sys-step-goal'),
  water_hit: reaches('sys-water', 3, 'sys-water-intake'),
  sleep_hit: reaches('sys-sleep', 7),
  checkin_done: ({ store, client, span }) =>
    plannedCheckIns(store, [client], span.from, span.to)
      .filter((checkIn) => cameOnTime(store, client, checkIn))
      .map((checkIn) => checkIn.scheduled_date),
}

/**
 * What a member has earned since the challenge's first day, or without one since it was switched on: one entry for each
 * rule, from the day on which it was first met. Those of every day of a hundred members are megabytes.
 */
export function automaticPoints(store: Store, group: GroupRow, member: MemberRow, now: Date): GroupPointsEntry[] {
  const rules = group.challenge_rules_json?.filter(({ type, key }) => type === 'auto' && Object.hasOwn(JUDGES, key))
  if (!group.challenge_active || !rules?.length || !member.client_id) return []
  const client = store.must(clients, member.client_id)
  const today = clientLocalDate(client.timezone, now)
  const span = {
    from:
      group.challenge_start_date ??
      clientLocalDate(client.timezone, new Date(group.challenge_set_at ?? group.created_at!)),
    to: group.challenge_end_date && group.challenge_end_date < today ? group.challenge_end_date : today,
  }
  const contestant = { store, client, span, values: valuesIn(store, client, span, now) }
  return rules.flatMap((rule, at) => {
    const days = withStreaks(JUDGES[rule.key]?.(contestant, rule) ?? [])
    if (days.length === 0) return []
    return {
      // A group can have the same rule twice.
      id: `${member.id}:${at}:${rule.key}`,
      group_id: group.id,
      org_id: group.org_id,
      member_id: member.id,
      points: toTenth(sumOf(days.map(({ streak }) => pointsFor(rule, streak)))),
      reason: rule.label,
      rule_key: rule.key,
      awarded_by: null,
      is_auto: true,
      created_at: `${days[0]!.day}T12:00:00.000Z`,
    }
  })
}

/** Each day once and in order, with how many days in a row end on it. */
function withStreaks(days: IsoDay[]) {
  let streak = 0
  return [...new Set(days)].sort().map((day, index, sorted) => {
    const before = sorted[index - 1]
    streak = before && daysBetween(before, day) === 1 ? streak + 1 : 1
    return { day, streak }
  })
}

/** Of the tiers that a streak has reached, the best one counts, to a tenth of a point. */
function pointsFor({ points, streak_bonus = [] }: GroupPointsRule, streak: number) {
  const bonus = Math.max(0, ...streak_bonus.filter(({ days }) => streak >= days).map((tier) => tier.bonus_pct))
  return Math.round((points * (100 + bonus)) / 10) / 10
}
