/*
 * Answers questions about a coach's clients as a group: who needs attention, who has sent no
 * check-in, whose fat loss has stalled, and how training and nutrition differ between those whose
 * weight follows their phase and the rest. Each answer is a Found, a text with names in bold plus
 * the kinds of records it rests on. The check-in answers depend on the right to view check-ins.
 * Both weight answers start from the same judged clients, so a change to who is judged alters the
 * counts in both.
 */
import { clientLocalDate, localDayFinder } from '@/lib/base/clientDates'
import { daysBetween } from '@/lib/base/dates'
import { formatDayMonthYear } from '@/lib/base/dayTexts'
import { meanOf } from '@/lib/base/numbers'
import { pluralize } from '@/lib/base/text'
import { visibleByScore } from '@/lib/home/needsYou'
import { formatWeight, weightUnitLabel } from '@/lib/training-log/loads'
import { clientsSeen, hasRight, visibleClients } from '../../../access'
import type { ClientRow } from '../../../accounts'
import type { Call } from '../../../app'
import { adherencePercent } from '../../../engines/consistency'
import { isWaiting, lateClients, receivedCheckIns } from '../../forms/checkIns'
import { coachedClients } from '../../home/clients'
import { factsOf, needsYou } from '../../home/needsYou'
import { type ClientFacts, REAL_CHANGE_KG } from '../../home/needsYouRules'
import { type Found, listOf, NO_CHECK_INS } from './found'

/** The dashboard's own list, and the check-ins that wait. */
export function whoNeedsMe(call: Call, orgId: string): Found {
  const { items } = needsYou(call, coachedClients(call, orgId))
  const people = visibleByScore(items).map(({ client_name, reason }) => `**${client_name}**: ${reason}`)
  // Without this right the text says nothing of check-ins and the lookups leave them out, so
  // silence isn't mistaken for "none waits".
  const seesCheckIns = hasRight(call, orgId, 'can_view_check_ins')
  const waiting = seesCheckIns ? checkInsOf(call, orgId).filter(isWaiting) : []
  // Who paused or left may have sent one, too.
  const names = new Map(visibleClients(call, orgId).map(({ id, full_name }) => [id, full_name]))
  // Someone new stands for a check-in without a client or from one not among the visible. The
  // count is of check-ins but names are told once: three from two people give "3 check-ins" and
  // two names.
  const waitingNames = waiting.map(({ submission }) => names.get(submission.client_id ?? '') ?? 'Someone new')
  return {
    text: [
      people.length > 0 ? `${pluralize(people.length, 'client')} on today's list:` : "Nobody is on today's list.",
      listOf(people),
      waiting.length > 0 &&
        `${pluralize(waiting.length, 'check-in')} ${waiting.length === 1 ? 'waits' : 'wait'} for an answer: ${[...new Set(waitingNames)].join(', ')}.`,
      seesCheckIns && waiting.length === 0 && 'No check-in waits for an answer.',
    ]
      .filter(Boolean)
      .join('\n'),
    lookups: ["today's list", ...(seesCheckIns ? ['check-ins'] : [])],
  }
}

/**
 * Doesn't ask for the right to view check-ins itself: whoever calls it must have done so first, as
 * both callers here do.
 */
const checkInsOf = (call: Call, orgId: string) => receivedCheckIns(call.store, orgId, clientsSeen(call, orgId))

const allOf = (count: number) => (count === 1 ? 'the only client' : `all ${count} clients`)

const MONTH_MS = 30 * 86_400_000

/** The dashboard's own list of clients whose check-in is overdue, and who else has sent none for a month. */
export function withoutCheckIns(call: Call, orgId: string): Found {
  if (!hasRight(call, orgId, 'can_view_check_ins')) return { text: NO_CHECK_INS, lookups: [] }
  const late = lateClients(call.store, visibleClients(call, orgId), call.now)
  // For several check-ins of one client the one listed last wins, so this relies on
  // receivedCheckIns giving the newest last.
  const last = new Map(checkInsOf(call, orgId).map(({ submission }) => [submission.client_id, submission.submitted_at]))
  const lastOf = (client: ClientRow) => {
    const sent = last.get(client.id)
    // Both this day and today are taken in the client's own time zone, so the difference counts
    // the client's calendar days, not spans of 24 hours.
    const day = sent && localDayFinder(client.timezone)(sent)
    if (!day) return 'none so far'
    const today = clientLocalDate(client.timezone, call.now)
    return `last one on ${formatDayMonthYear(day)}, ${daysBetween(day, today)} days ago`
  }
  const lines = late.map(
    ({ client, due }) =>
      `**${client.full_name}**: ${lastOf(client)}, due since ${formatDayMonthYear(due.scheduled_date)}`,
  )
  // Compared as text below, which puts moments in order only while all are ISO strings in the same
  // form and in UTC.
  const monthAgo = new Date(call.now.getTime() - MONTH_MS).toISOString()
  const lateIds = new Set(late.map(({ client }) => client.id))
  // Late clients are left out so that nobody is named twice, and so is whoever was added within
  // the 30 days and had little time to send one. Who never sent any counts as silent.
  const silent = coachedClients(call, orgId).filter(
    ({ id, created_at }) => !lateIds.has(id) && created_at! < monthAgo && (last.get(id) ?? '') < monthAgo,
  )
  return {
    text: [
      late.length > 0
        ? `${pluralize(late.length, 'client')} ${late.length === 1 ? 'is' : 'are'} late with a check-in:\n${listOf(lines)}`
        : 'Nobody is late with a check-in.',
      silent.length > 0 &&
        `Not late, but without a check-in in the last 30 days:\n${listOf(silent.map((client) => `**${client.full_name}**: ${lastOf(client)}`))}`,
    ]
      .filter(Boolean)
      .join('\n'),
    lookups: ['clients', 'check-ins'],
  }
}

interface Judged {
  client: ClientRow
  facts: ClientFacts
  /** Kilograms over two weeks, from averages. */
  change: number
}

/** Clients in a phase that says where the weight is to go, and of whom enough weights are known. */
function weighed(call: Call, orgId: string): Judged[] {
  const clients = coachedClients(call, orgId)
  const facts = factsOf(call, clients)
  return clients.flatMap((client) => {
    const found = facts(client)
    // The first and the last average decide; the one between may be missing. From 82 to 81.2 the
    // change is -0.8, so a loss is negative.
    const [first, , last] = found.weights
    return found.phase && first && last ? [{ client, facts: found, change: last - first }] : []
  })
}

/** Whoever has just begun a phase, or is back from a pause or diet break, has weights, too, but no averages to go by. */
const LONG_ENOUGH =
  'for the last three weeks without a pause or diet break, with three weigh-ins in each (for five with one a week)'
const WEIGHT_LOOKUPS = ['clients', 'phases', 'weight']

/** Whoever is to lose weight and has not for two weeks. */
export function stalledCuts(call: Call, orgId: string): Found {
  const losing = weighed(call, orgId).filter(({ facts }) => facts.phase!.aim === 'down')
  // A loss of exactly REAL_CHANGE_KG is a real one and not stalled, the same border as in follows;
  // a gain counts as stalled. Move both together.
  const stalled = losing.filter(({ change }) => change > -REAL_CHANGE_KG)
  if (stalled.length === 0) {
    const text =
      losing.length === 0
        ? `Nobody was in a fat-loss phase ${LONG_ENOUGH}, so I can't tell.`
        : `None: the average weight of ${allOf(losing.length)} in a fat-loss phase ${LONG_ENOUGH}, has fallen in the last two.`
    return { text, lookups: WEIGHT_LOOKUPS }
  }
  // The largest gain comes first, the largest loss last. Sorting in place is harmless, as filter
  // has made a new array.
  const lines = stalled
    .sort((a, b) => b.change - a.change)
    .map(({ client, facts: { weights, phase, units } }) => {
      const weight = (kg: number) => formatWeight(kg, units)
      // Who is held at the goal weight is still listed here, with that as the explanation, though
      // follows counts them as following.
      const held = phase!.held ? `, ${phase!.held}` : ''
      return `**${client.full_name}** (${phase!.label}): ${weight(weights[0]!)} → ${weight(weights[2]!)} ${weightUnitLabel(units)}${held}`
    })
  const text = `${stalled.length} of ${pluralize(losing.length, 'client')} in a fat-loss phase ${LONG_ENOUGH}, lost little or nothing in the last two, by their averages:\n${listOf(lines)}`
  return { text, lookups: WEIGHT_LOOKUPS }
}

const follows = ({ facts, change }: Judged) => {
  const { aim, held } = facts.phase!
  // Compared word for word, so this text has to stay the same as the one that the facts carry.
  if (aim === 'down') return change <= -REAL_CHANGE_KG || held === 'at the goal weight'
  if (aim === 'up') return change >= REAL_CHANGE_KG
  // Any other aim means holding the weight: within one percent of the first average, so 80 kg may
  // move by 0.8 either way.
  return Math.abs(change) <= 0.01 * facts.weights[0]!
}

const shareOf = (people: Judged[], kind: 'training' | 'nutrition') => {
  // The usual share goes first, the one worked out from lately is the fallback, and who has
  // neither is left out of the mean. A share of 0 still counts, as ?? passes over just null and
  // undefined.
  const shares = people.flatMap(({ facts }) => facts[kind].usual ?? adherencePercent(facts[kind].lately) ?? [])
  return shares.length > 0 ? `${Math.round(meanOf(shares))}%` : 'unknown'
}

/** How well those keep training and nutrition whose weight does what their phase is for, against the others. */
export function whatWorks(call: Call, orgId: string): Found {
  const judged = weighed(call, orgId)
  const [following, others] = [judged.filter(follows), judged.filter((one) => !follows(one))]
  const lookups = [...WEIGHT_LOOKUPS, 'workouts', 'food logs']
  // With one side empty there is no comparison. Of five judged the text says "none of 5 clients"
  // or "all 5 clients"; of a single one, "the only client" with "follows" or "does not follow".
  if (following.length === 0 || others.length === 0) {
    const whose =
      following.length === 0 && judged.length > 1 ? `none of ${judged.length} clients` : allOf(judged.length)
    const follow = following.length === 0 && judged.length === 1 ? 'does not follow' : 'follows'
    const text =
      judged.length === 0
        ? `Nobody was in a phase that is about weight ${LONG_ENOUGH}, so there is nothing to compare.`
        : `The weight of ${whose} in a phase that is about weight ${LONG_ENOUGH}, ${follow} it, so there are no two groups to compare.`
    return { text, lookups }
  }
  const group = (people: Judged[]) =>
    `training **${shareOf(people, 'training')}**, nutrition **${shareOf(people, 'nutrition')}** of what was due in a usual week`
  return {
    text: [
      `• Weight follows the phase (${pluralize(following.length, 'client')}): ${group(following)}`,
      `• Weight does not (${pluralize(others.length, 'client')}): ${group(others)}`,
      'These figures go together. They do not say what causes what.',
    ].join('\n'),
    lookups,
  }
}
