/*
 * Shows the phase a client is in and, beneath it, five sections that fold: nutrition, daily
 * targets, habits, other goals and milestones. The card holds one record of which sections are
 * open and hands each section a fold built from it, so the sections need not keep that themselves.
 * The phase head waits until the phases have loaded without failure. The sections are mounted from
 * the start and only made invisible during that wait, so they take up their place before they
 * show, and a failed phase request leaves them usable.
 */
import { ListChecks, Plus } from 'lucide-react'
import { useState } from 'react'
import { Button } from '@/components/ui/Button'
import { LoadFailed } from '@/components/ui/LoadFailed'
import { Skeleton } from '@/components/ui/Skeleton'
import { useClientHabits } from '@/hooks/daily-data/useClientHabits'
import { useCoachingPhases } from '@/hooks/goals/useCoachingPhases'
import { cn } from '@/lib/base/classes'
import { byStart } from '@/lib/goals/phases'
import type { Fold } from './fold'
import { ClientHabitsList } from './habits/ClientHabitsList'
import { MilestonesList } from './milestones/MilestonesList'
import { NutritionGoalSection } from './nutrition/NutritionGoalSection'
import { OtherGoalsSection } from './otherGoals/OtherGoalsSection'
import { PhaseHead } from './PhaseHead'
import { DailyTargetsCard } from './targets/DailyTargetsCard'
import { TargetSection } from './targets/TargetSection'

export interface PhaseTargetsCardProps {
  clientId: string
  orgId: string
  onChangePhase: () => void
  onStartPhase: () => void
  onTimeline: () => void
}

/**
 * The keys double as the names of the sections: Section is derived from them, so a section added
 * here can be passed to foldOf without a second list.
 */
const OPEN_AT_FIRST = { nutrition: true, daily: true, habits: false, other: false, milestones: false }
type Section = keyof typeof OPEN_AT_FIRST

/** What the client is working on now: the phase, and below it all targets and goals. */
export function PhaseTargetsCard({ clientId, orgId, ...phaseActions }: PhaseTargetsCardProps) {
  const { phases, currentPhase, isLoading, isFailed, reload } = useCoachingPhases(clientId, orgId, {
    includeProjected: true,
  })
  // Takes the first projected phase in byStart order. With none, index 0 gives undefined, which
  // becomes null for the phase head.
  const planned = phases.filter(({ status }) => status === 'projected').toSorted(byStart)[0] ?? null
  const [open, setOpen] = useState(OPEN_AT_FIRST)
  const foldOf = (section: Section): Fold => ({
    open: open[section],
    // Flips the value in the latest state, not the one from this render, so two toggles before a
    // render cancel out. The spread leaves the other sections as they are.
    onToggle: () => setOpen((last) => ({ ...last, [section]: !last[section] })),
  })
  const client = { clientId, orgId }

  return (
    <div className="flex flex-col gap-3">
      {isLoading && <Skeleton className="h-8 touch:h-11 phone:h-19" />}
      {isFailed && <LoadFailed inline what="The phases" onRetry={reload} />}
      {!isLoading && !isFailed && (
        <PhaseHead clientId={client.clientId} phase={currentPhase} planned={planned} {...phaseActions} />
      )}
      {/* The phase may take two lines: what stands below it shows once it has its place. */}
      <div className={cn('divide-y divide-border rounded-card border border-border *:px-3', isLoading && 'invisible')}>
        <NutritionGoalSection {...client} fold={foldOf('nutrition')} />
        <DailyTargetsCard {...client} fold={foldOf('daily')} />
        <HabitsSection {...client} fold={foldOf('habits')} />
        <OtherGoalsSection {...client} fold={foldOf('other')} />
        <MilestonesList clientId={clientId} fold={foldOf('milestones')} />
      </div>
    </div>
  )
}

function HabitsSection({ clientId, orgId, fold }: { clientId: string; orgId: string; fold: Fold }) {
  // The habits are read here for the summary, which must show even when the list is folded. Two
  // habits "Walk" and "Read" give "Walk, Read"; an empty list gives "none", but only once loading
  // has ended without failure.
  const { habits, isLoading, isFailed } = useClientHabits(clientId, orgId)
  // A count and not a flag, because the list below reacts to a change of number: a second click
  // goes from 1 to 2 and is noticed, where true to true would not be.
  const [addTrigger, setAddTrigger] = useState(0)
  return (
    <TargetSection
      icon={<ListChecks />}
      tone="wellness"
      label="Habits"
      summary={habits.map(({ name }) => name).join(', ') || (isLoading || isFailed ? '' : 'none')}
      fold={fold}
      keepsBody
      actions={
        <Button variant="ghost" size="sm" aria-label="Add habits" onClick={() => setAddTrigger((count) => count + 1)}>
          <Plus />
          Add
        </Button>
      }
    >
      <ClientHabitsList clientId={clientId} orgId={orgId} addTrigger={addTrigger} />
    </TargetSection>
  )
}
