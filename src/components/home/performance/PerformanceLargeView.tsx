/*
 * Switches between the viewer's own figures, a table of the team and the figures of one colleague.
 * Two states drive it: the tab, and the row picked in the table. Picking a row loads that
 * colleague's figures and returns to the first tab, which shows them in place of the viewer's own.
 */
import { ArrowLeft } from 'lucide-react'
import { useState } from 'react'
import { Button } from '@/components/ui/Button'
import { Skeleton } from '@/components/ui/Skeleton'
import { useDashboardPerformance } from '@/hooks/home/useDashboardData'
import type { DashboardPerformance, TeamPerformanceRow } from '@/lib/home/performance'
import { NotLoadedNote } from '../kit/notes'
import { SegmentedControl } from '../kit/SegmentedControl'
import { PerformanceDetails } from './PerformanceDetails'
import { PerformanceTeamTable } from './PerformanceTeamTable'

const TABS = [
  { value: 'me', label: 'Me' },
  { value: 'team', label: 'Team' },
] as const

interface PerformanceLargeViewProps {
  /** The coach's own numbers. */
  data: DashboardPerformance
  /** Says whose numbers are open; null for the coach's own. */
  onCoachShown: (name: string | null) => void
}

/** The coach's own numbers in full; owners and admins also see the team and each colleague. */
export function PerformanceLargeView({ data, onCoachShown }: PerformanceLargeViewProps) {
  const [tab, setTab] = useState<'me' | 'team'>('me')
  // Null stands for the viewer's own numbers. The id in the row drives the query, the name goes to
  // the parent.
  const [picked, setPicked] = useState<TeamPerformanceRow | null>(null)
  // Hooks must run at every render, so the condition is passed in as an argument instead of
  // wrapped around the call.
  const colleague = useDashboardPerformance(picked !== null, picked?.user_id)
  const { team, on_time_available: withOnTime } = data

  // Every change of `picked` goes through here, so the name that the parent holds stays in step
  // with the numbers on view.
  const pick = (row: TeamPerformanceRow | null) => {
    setPicked(row)
    onCoachShown(row?.name ?? null)
  }

  // Without `team` there are no tabs, and the own numbers remain. For a colleague, data is checked
  // before the pending and failed states, so figures already loaded stay on view if a later fetch
  // fails.
  return (
    <div className="flex flex-col gap-4">
      {team && (
        <div className="flex items-center gap-2">
          <SegmentedControl
            label="Me or team"
            value={tab}
            options={TABS}
            onChange={(next) => {
              setTab(next)
              // Opening the team drops the colleague, so going back to "Me" by the tabs shows the
              // own numbers.
              if (next === 'team') pick(null)
            }}
          />
          {picked && (
            <Button variant="ghost" size="sm" onClick={() => pick(null)}>
              <ArrowLeft />
              Back to my numbers
            </Button>
          )}
        </div>
      )}
      {team && tab === 'team' ? (
        <PerformanceTeamTable
          rows={team}
          withOnTime={withOnTime}
          onPick={(row) => {
            pick(row)
            // Sets the tab directly, not through the control's `onChange`, so the row just picked
            // is kept.
            setTab('me')
          }}
        />
      ) : !picked ? (
        <PerformanceDetails me={data.me} withOnTime={withOnTime} own />
      ) : colleague.data ? (
        <PerformanceDetails me={colleague.data.me} withOnTime={withOnTime} own={false} />
      ) : colleague.isPending ? (
        <Skeleton className="h-80 rounded-card" />
      ) : (
        <NotLoadedNote query={colleague}>Could not load the numbers right now.</NotLoadedNote>
      )}
    </div>
  )
}
