/*
 * Draws the facts about a group in two layouts: side cards for a wide screen and a bottom sheet
 * for a phone. Both take the same props and share the pieces for the leaders, the faces and the
 * date texts. The leaderboard is loaded by the leaders piece itself, while the group, the members
 * and the count come from the caller. Ways to the full leaderboard and member list go back to the
 * caller as callbacks, and the sheet closes itself first.
 */
import { format, parseISO } from 'date-fns'
import type { ReactNode } from 'react'
import { Avatar } from '@/components/ui/Avatar'
import { Button } from '@/components/ui/Button'
import { Card } from '@/components/ui/Card'
import { LoadFailed } from '@/components/ui/LoadFailed'
import { BottomSheet } from '@/components/ui/phone/BottomSheet'
import { SheetRow, SheetSectionLabel } from '@/components/ui/phone/SheetRow'
import { Skeleton } from '@/components/ui/Skeleton'
import { useGroupLeaderboard } from '@/hooks/groups/useGroupMembers'
import type { DialogProps } from '@/hooks/useDialog'
import { toIsoDate } from '@/lib/base/dates'
import { pluralize } from '@/lib/base/text'
import type { NamedMember } from '@/lib/groups/members'
import type { Group } from '@/lib/groups/records'
import { ruleName } from '@/lib/groups/rules'
import { RankedClientsNote } from './LeaderboardDialog'

/** A challenge's days are calendar days, the same in every time zone. */
function challengePeriod({ challenge_active, challenge_start_date, challenge_end_date }: Group, joint: string) {
  // Without a start day there is no period to show, even if an end day is set. A challenge that is
  // switched off shows none either, although its days may still be stored.
  if (!challenge_active || !challenge_start_date) return null
  // With no end day a single entry is left, so the join below adds no joint and the text is the
  // start day alone.
  const days = [challenge_start_date, challenge_end_date].filter((day) => day !== null && day !== undefined)
  // parseISO reads a bare date as local midnight, so the same day is printed everywhere. The Date
  // constructor would read it as UTC and print the day before in zones west of it.
  return days.map((day) => format(parseISO(day), 'MMM d')).join(joint)
}

/**
 * A missing day leaves that side open, so a challenge with neither day counts as running. Both
 * ends are included: it still runs on its last day. This looks at the days alone, so the caller
 * has to check whether the challenge is active.
 */
function isRunning({ challenge_start_date: first, challenge_end_date: last }: Group) {
  const today = toIsoDate(new Date())
  // These are string comparisons. They follow the calendar as long as both sides are written year,
  // month, day with leading zeros.
  return (!first || first <= today) && (!last || today <= last)
}

/**
 * date-fns formats in the viewer's own time zone, so a creation time near midnight can show as
 * different days to different people.
 */
const createdText = ({ created_at }: Group) => `Created ${format(parseISO(created_at), 'MMM d, yyyy')}`

/** The leaders that fit on a card. */
const LEADERS = 3
/** The faces that fit on a card. */
const FACES = 8

/**
 * The count is passed apart from the members: the numbers in the texts come from memberCount, the
 * faces from members.
 */
interface AboutProps {
  group: Group
  members: NamedMember[]
  memberCount: number
  onShowLeaderboard: () => void
  onShowMembers: () => void
}

/**
 * Goes through loading, failed, empty and filled in that order; each check relies on the ones
 * before it.
 */
function Leaders({ group }: Pick<AboutProps, 'group'>) {
  const { data: leaderboard, isPending, isFetching, refetch } = useGroupLeaderboard(group.id)
  if (isPending) return <Skeleton className="h-16 w-full" />
  // Tests for missing data instead of an error, so a failed refresh keeps showing the leaderboard
  // loaded earlier.
  if (!leaderboard) return <LoadFailed inline what="The leaderboard" onRetry={refetch} busy={isFetching} />
  // An empty leaderboard has three texts: a hint to enable the challenge when it is off, "No
  // points scored yet." when it is on but outside its days, and the same with the race line while
  // it runs.
  if (leaderboard.length === 0) {
    return (
      <p className="text-muted-foreground text-sm">
        {group.challenge_active
          ? `No points scored yet.${isRunning(group) ? ' The race is on!' : ''}`
          : 'Enable Challenge mode to rank members by points.'}
      </p>
    )
  }
  // Takes the first three rows as they come, so the data has to arrive in order of rank. The rank
  // shown is the row's own, not its position, so whatever the data says about ties is kept.
  return (
    <div className="flex flex-col gap-2">
      <ol className="flex flex-col gap-2">
        {leaderboard.slice(0, LEADERS).map((row) => (
          <li key={row.member_id} className="flex items-center gap-2.5 text-sm">
            <span className="w-4 text-muted-foreground tabular-nums">{row.rank}</span>
            <Avatar initials={row.avatar_initials} name={row.display_name} size="sm" />
            <span className="wrap-anywhere min-w-0 flex-1">{row.display_name}</span>
            <span className="font-semibold tabular-nums">{row.total_points.toLocaleString()}</span>
          </li>
        ))}
      </ol>
      <RankedClientsNote />
    </div>
  )
}

/**
 * Shows the first eight members in the order given. The rest are covered by the total that both
 * layouts print next to it.
 */
const Faces = ({ members }: Pick<AboutProps, 'members'>) => (
  <div className="flex flex-wrap gap-1.5">
    {members.slice(0, FACES).map((member) => (
      <Avatar
        key={member.id}
        initials={member.avatar_initials}
        name={member.display_name}
        title={member.display_name}
        size="sm"
      />
    ))}
  </div>
)

/**
 * The "See all" button depends on onSeeAll being passed. The leaderboard card passes undefined
 * while the challenge is off, which removes its button.
 */
function SideCard({ title, onSeeAll, children }: { title: string; onSeeAll?: () => void; children: ReactNode }) {
  return (
    <Card className="flex flex-col gap-3 p-4">
      <div className="flex items-center justify-between gap-2">
        <h3 className="font-semibold text-heading">{title}</h3>
        {onSeeAll && (
          <Button variant="link" size="sm" className="-my-1.5 px-0 touch:px-0" onClick={onSeeAll}>
            See all
          </Button>
        )}
      </div>
      {children}
    </Card>
  )
}

/** Beside the discussion on a wide screen. */
export function GroupSideCards({ group, members, memberCount, onShowLeaderboard, onShowMembers }: AboutProps) {
  // Null when there is nothing to show, which drops the line from the card.
  const period = challengePeriod(group, ' – ')
  return (
    <div className="flex flex-col gap-4">
      <SideCard title="About">
        {group.description && <p className="wrap-anywhere whitespace-pre-wrap text-sm">{group.description}</p>}
        <div className="flex flex-col gap-1 text-muted-foreground text-sm">
          <p>
            <span className="font-semibold text-foreground tabular-nums">{memberCount}</span>{' '}
            {memberCount === 1 ? 'member' : 'members'}
          </p>
          <p>{createdText(group)}</p>
          {period && <p>{period}</p>}
        </div>
      </SideCard>
      <SideCard title="Leaderboard" onSeeAll={group.challenge_active ? onShowLeaderboard : undefined}>
        <Leaders group={group} />
      </SideCard>
      <SideCard title="Members" onSeeAll={onShowMembers}>
        <Faces members={members} />
        <p className="text-muted-foreground text-sm">{memberCount} total</p>
      </SideCard>
    </div>
  )
}

/** The same on a phone, with the rules of the challenge. */
export function GroupAboutSheet(props: AboutProps & DialogProps) {
  const { group, members, memberCount, onShowLeaderboard, onShowMembers, open, onOpenChange } = props
  const period = challengePeriod(group, ' to ')
  // Stored rules of a challenge that is switched off aren't shown. An empty list hides the whole
  // section, its heading included.
  const rules = group.challenge_active ? (group.challenge_rules_json ?? []) : []
  // Builds a click handler that closes the sheet and then calls the given callback, so the sheet
  // isn't left open over the view it leads to.
  const leaveFor = (next: () => void) => () => {
    onOpenChange(false)
    next()
  }
  return (
    <BottomSheet open={open} onOpenChange={onOpenChange} title="About" subtitle={group.name}>
      <div className="flex flex-col gap-1 px-2 text-sm">
        {group.description && <p className="wrap-anywhere mb-2 whitespace-pre-wrap">{group.description}</p>}
        <p>{pluralize(memberCount, 'member')}</p>
        <p className="text-muted-foreground">{createdText(group)}</p>
        {period && <p className="text-muted-foreground">{period}</p>}
        {isProgramLinked(group) && <p className="text-muted-foreground">Program linked</p>}
      </div>
      {rules.length > 0 && (
        <>
          <SheetSectionLabel>Challenge rules</SheetSectionLabel>
          <ul className="flex flex-col gap-1 px-2">
            {rules.map((rule) => (
              <li key={rule.key} className="flex min-h-8 items-center gap-2 text-sm">
                {rule.icon && <span aria-hidden>{rule.icon}</span>}
                <span className="wrap-anywhere min-w-0 flex-1">{ruleName(rule)}</span>
                <span className="text-muted-foreground tabular-nums">{rule.points} pts</span>
              </li>
            ))}
          </ul>
        </>
      )}
      <SheetSectionLabel>Leaderboard</SheetSectionLabel>
      <div className="px-2">
        <Leaders group={group} />
      </div>
      {group.challenge_active && <SheetRow label="See full leaderboard" onClick={leaveFor(onShowLeaderboard)} />}
      <SheetSectionLabel>Members</SheetSectionLabel>
      <div className="px-2">
        <Faces members={members} />
      </div>
      <SheetRow label="See all members" sublabel={`${memberCount} total`} onClick={leaveFor(onShowMembers)} />
    </BottomSheet>
  )
}

/**
 * Both parts are needed: a program group without a program isn't linked, and an id left on a group
 * of another type doesn't count. The sheet above may use it before this line because it is called
 * on rendering, after the module has been evaluated.
 */
export const isProgramLinked = ({ type, linked_program_id }: Group) => type === 'Program' && Boolean(linked_program_id)
