/*
 * Answers the dashboard's request for a coach's performance figures and stores the review target
 * they are measured against. One request reads the practice's clients, check-ins and replies once,
 * cuts out each member's share and hands it to coachFigures. Whoever ranks as admin or higher also
 * gets a row for each coach, made from the same reading.
 */
import { z } from 'zod'
import { shiftIsoDate, toIsoDate } from '@/lib/base/dates'
import { ROLE_RANK } from '@/lib/core/roles'
import type { CoachFigures, DashboardPerformance, TeamPerformanceRow } from '@/lib/home/performance'
import { defaultOrganisation, memberOf, permissionsOf, signedIn } from '../../../access'
import { clients, type Membership, memberships, users } from '../../../accounts'
import { type Call, cachedRoute, route } from '../../../app'
import { forbidden } from '../../../errors'
import { workTimes } from '../../core/workTime'
import { cameOnTime, plannedCheckIns, receivedCheckIns } from '../../forms/checkIns'
import { changeCoachSettings, coachTimeZone, reviewTargetOf, weekStartAsked } from '../coachSettings'
import type { Clock } from './clock'
import { type CoachWork, coachFigures, readFrom } from './figures'
import { repliesByCoach } from './replies'

/** Everything of a practice that coaches are measured by, read once for all of them. */
function readPractice(call: Call, orgId: string) {
  const { store, now } = call
  const all = store.list(clients, { org_id: orgId })
  // Whether a check-in came on time is judged with its client, so the lookup must hold everyone
  // whose check-ins are planned: both start from the same list, which is not narrowed to active
  // clients.
  const clientOf = new Map(all.map((client) => [client.id, client]))
  return {
    clients: all,
    checkIns: receivedCheckIns(store, orgId, null),
    planned: plannedCheckIns(store, all, readFrom(now), shiftIsoDate(toIsoDate(now), 8)).map((one) => ({
      client_id: one.client_id,
      day: one.scheduled_date,
      isSent: one.status === 'completed',
      isOnTime: cameOnTime(store, clientOf.get(one.client_id)!, one),
    })),
    replies: repliesByCoach(store, orgId, now),
  }
}

/** The share of one coach: the clients they see, their own reviews, replies and hours. */
function workOf(call: Call, practice: ReturnType<typeof readPractice>, member: Membership): CoachWork {
  const { restrict_to_assigned_clients, can_view_check_ins } = permissionsOf(member)
  // Null means no restriction, while an empty set means nobody: a restricted member without
  // assigned clients sees none.
  const seen = restrict_to_assigned_clients ? new Set(member.assigned_client_ids ?? []) : null
  // A submission without a client counts only for members who see everyone.
  const sees = (clientId: string | null) => !seen || (clientId !== null && seen.has(clientId))
  // Reviews and replies go by who did them, not by who sees the client now, so past work still
  // counts after a client is assigned to somebody else. Null check-ins, unlike an empty list,
  // leave the waiting count null and the on-time figure out.
  return {
    clients: practice.clients.filter((client) => client.status === 'active' && sees(client.id)).length,
    targetHours: reviewTargetOf(call.store, member.user_id),
    checkIns: can_view_check_ins
      ? practice.checkIns
          .filter(({ submission }) => sees(submission.client_id))
          .map(({ submission, handledAt }) => ({ sentAt: submission.submitted_at, handledAt }))
      : null,
    reviews: practice.checkIns.flatMap(({ submission, handledAt, handledBy }) =>
      handledAt && handledBy === member.user_id ? { sentAt: submission.submitted_at, handledAt } : [],
    ),
    planned: practice.planned.filter((one) => sees(one.client_id)),
    replies: practice.replies.get(member.user_id) ?? [],
    worked: call.store.list(workTimes, { user_id: member.user_id }),
  }
}

const nameOf = (call: Call, userId: string) => call.store.get(users, userId)?.name ?? ''

function teamRow(call: Call, { user_id, role }: Membership, { clients, kpis }: CoachFigures): TeamPerformanceRow {
  return {
    user_id,
    name: nameOf(call, user_id),
    role,
    clients,
    waiting: kpis.waiting.count,
    oldest_hours: kpis.waiting.oldest_hours,
    review_hours: kpis.review_time.hours,
    review_target_hours: kpis.review_time.target_hours,
    review_status: kpis.review_time.status,
    reply_hours: kpis.reply_time.hours,
    on_time_percent: kpis.on_time?.percent ?? null,
    work_this_week_hours: kpis.work_hours.this_week_hours,
    work_avg_week_hours: kpis.work_hours.avg_week_hours,
  }
}

cachedRoute('/dashboard/performance', (call): DashboardPerformance => {
  const orgId = defaultOrganisation(call)
  const me = memberOf(call, orgId)
  const leads = ROLE_RANK[me.role] >= ROLE_RANK.admin
  const coaches = call.store
    .list(memberships, { org_id: orgId })
    .filter((member) => ROLE_RANK[member.role] > ROLE_RANK.client)
  // Asking for oneself by id is the same as not asking, so it needs no higher rank.
  const asked = call.query.coach && call.query.coach !== me.user_id ? call.query.coach : null
  // The search covers only this practice's members above client rank. An unknown id ends in the
  // same refusal as a missing right.
  const shown = asked ? coaches.find((member) => member.user_id === asked) : me
  if (!shown || (asked && !leads)) throw forbidden()

  // The viewer's time zone and first day of the week hold for every row of the team, so that all
  // weeks begin on the same day.
  const clock: Clock = { now: call.now, timeZone: coachTimeZone(call), weekStart: weekStartAsked(call) }
  const practice = readPractice(call, orgId)
  const figuresOf = (member: Membership) => coachFigures(workOf(call, practice, member), clock)
  const figures = figuresOf(shown)
  return {
    on_time_available: practice.planned.length > 0,
    coach: { user_id: shown.user_id, name: nameOf(call, shown.user_id) },
    me: figures,
    ...(leads && {
      team: coaches.map((member) =>
        teamRow(call, member, member.user_id === shown.user_id ? figures : figuresOf(member)),
      ),
    }),
  }
})

/**
 * Zod drops keys that aren't named here, so nothing but the target reaches the stored settings.
 */
const settings = z.object({
  review_target_hours: z.int('Whole hours from 1 to 168.').min(1).max(168, 'Whole hours from 1 to 168.'),
})

route('PUT', '/dashboard/performance/settings', 'self', (call) => {
  // Parsing throws on a bad value, such as 0 or 1.5, before anything is stored.
  const changes = settings.parse(call.body)
  changeCoachSettings(call.store, signedIn(call).id, changes)
  return changes
})
