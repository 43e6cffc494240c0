/*
 * Lays out a client's roadmap: a timeline on top, then a card for each phase, and the dialogs that
 * either of them opens. One roadmap hook supplies the range, weeks, plans, milestones and phases,
 * and both halves draw from it. A click on a week or phase in the timeline moves the focus to a
 * card, while clicks on a training block lead to the same popup from both places. Changes to
 * phases start from the header, the phone bar or a card, and pass through one dialog state, except
 * deletion, which has its own confirmation.
 */
import { Flag, Plus } from 'lucide-react'
import { useCallback, useState } from 'react'
import { Button } from '@/components/ui/Button'
import { ConfirmDialog } from '@/components/ui/ConfirmDialog'
import { LoadFailed } from '@/components/ui/LoadFailed'
import { Skeleton } from '@/components/ui/Skeleton'
import { useCarbDisplayBasis } from '@/hooks/foods/useCarbDisplayBasis'
import { useOpenPhases } from '@/hooks/goals/useOpenPhases'
import { orderPhases, type PhaseOrder, useRoadmap } from '@/hooks/goals/useRoadmap'
import { useRoadmapColumnConfig, useRoadmapWeekNotes } from '@/hooks/goals/useRoadmapSettings'
import { usePhoneLayout } from '@/hooks/layout'
import { useDialog } from '@/hooks/useDialog'
import { cn } from '@/lib/base/classes'
import type { TimelineBlock, TimelinePlan } from '@/lib/client-training/records'
import { goesText, staysText } from '@/lib/goals/phaseStays'
import { type CoachingPhase, phaseLabel, phaseShownUntil } from '@/lib/goals/phases'
import { WEEK_NOTE_COLUMN, weekNoteFor } from '@/lib/goals/roadmap/notes'
import type { WeekStats } from '@/lib/training-log/statistics'
import { MilestoneDialog } from './milestones/MilestoneDialog'
import { NewPhaseEditor } from './NewPhaseEditor'
import { EditPhaseDialog } from './phases/EditPhaseDialog'
import { SetActivePhaseDialog } from './phases/SetActivePhaseDialog'
import { MobileRoadmapBar } from './roadmap/MobileRoadmapBar'
import { PhaseCard } from './roadmap/PhaseCard'
import { RoadmapColumnsPicker } from './roadmap/RoadmapColumnsPicker'
import { RoadmapTimeline } from './roadmap/RoadmapTimeline'
import { TrainingBlockPopup } from './roadmap/TrainingBlockPopup'
import { WeekDrawer } from './roadmap/WeekDrawer'

export interface RoadmapViewProps {
  clientId: string
  orgId: string
}

/**
 * The kind decides which dialog is drawn, and a phase comes along only where the dialog works on
 * an existing one. As all four share one state, no two of them can be open together.
 */
type OpenDialog =
  | { kind: 'new' }
  | { kind: 'milestone' }
  | { kind: 'activate'; phase: CoachingPhase }
  | { kind: 'edit'; phase: CoachingPhase }

/** A client's coaching over time: the timeline, and below it every phase week by week. */
export function RoadmapView({ clientId, orgId }: RoadmapViewProps) {
  const isPhone = usePhoneLayout()
  const basis = useCarbDisplayBasis()
  const roadmap = useRoadmap(clientId, orgId)
  const { coaching, phases } = roadmap
  const columns = useRoadmapColumnConfig(clientId, orgId)
  const { notes } = useRoadmapWeekNotes(clientId, orgId)
  // Which cards are open is kept apart from the phases themselves, so the timeline can focus a
  // card by id and the card can toggle itself by the same id.
  const cards = useOpenPhases(phases)
  // Sorts only the cards. The timeline receives the phases as they come from the hook.
  const [order, setOrder] = useState<PhaseOrder>('current')
  // Reaches the timeline only in the phone layout, where the bar and the timeline share it. On
  // wider screens neither the value nor its setter is passed on.
  const [showWeight, setShowWeight] = useState(false)

  // Each dialog state carries its subject, so what is shown and what it is about change in one
  // step. The block popup and the week drawer have states of their own, as they are opened by
  // looking at weeks and not by editing phases.
  const dialog = useDialog<OpenDialog>()
  const removal = useDialog<CoachingPhase>()
  const block = useDialog<{ plan: TimelinePlan; block: TimelineBlock }>()
  const drawer = useDialog<{ week: WeekStats; title: string; firstWeekOfBlock: boolean }>()

  // Keeps the same function until the notes change, so the cards do not get a new prop on every
  // render. A note that exists with an empty value counts as no note.
  const hasNote = useCallback((week: WeekStats) => Boolean(weekNoteFor(notes, WEEK_NOTE_COLUMN, week)?.value), [notes])
  const showBlock = (plan: TimelinePlan, chosen: TimelineBlock) => block.show({ plan, block: chosen })

  function handleWeekClick({ week_start, week_end }: WeekStats) {
    // Finds the first phase that overlaps the week: it starts by the week's last day and is shown
    // until the week's first day or later. For a week from the 6th to the 12th, a phase from the
    // 10th to the 20th matches, since 10 ≤ 12 and 20 ≥ 6. A phase with no end falls back to the
    // week's own last day, which passes the second test, so an open-ended phase needs only to have
    // started. If two phases share the week, the earlier one in the list wins.
    const phase = phases.find(
      (one) => one.start_date <= week_end && (phaseShownUntil(one, roadmap.today) ?? week_end) >= week_start,
    )
    // A week outside all phases has no card to go to, so the click does nothing. Otherwise the
    // week's start goes along with the id, so that the focus concerns this week and not just the
    // phase.
    if (phase) cards.focus(phase.id, week_start)
  }

  // Without an open dialog this is undefined and none of the four is mounted. Each opening
  // therefore mounts its dialog anew, with no state left from the phase edited before.
  const shown = dialog.props.open ? dialog.subject : undefined
  // On phones the range controls move to the bar, so the timeline is told to hide its own;
  // elsewhere the spread of false adds no props. The text for an empty roadmap waits until loading
  // has ended without failure, as the list is not known to be empty before. The delete
  // confirmation stays mounted while closed, unlike the other dialogs, so its texts must cope with
  // a missing subject. The cast in its confirm handler relies on removal.show having set the phase
  // first. Its description prefers goesText and turns to staysText only when that gives null or
  // undefined.
  return (
    <div className={cn('flex flex-col gap-3', isPhone && 'pb-28')}>
      {isPhone ? (
        <MobileRoadmapBar
          sort={order}
          onSort={setOrder}
          range={roadmap.range}
          onRange={roadmap.setRange}
          from={roadmap.from}
          to={roadmap.to}
          custom={roadmap.custom}
          onCustom={roadmap.setCustom}
          customError={roadmap.customError}
          showWeight={showWeight}
          onShowWeight={setShowWeight}
          columns={columns}
          onMilestone={() => dialog.show({ kind: 'milestone' })}
          onNewPhase={() => dialog.show({ kind: 'new' })}
        />
      ) : (
        <header className="flex flex-wrap items-center gap-2">
          <h2 className="mr-auto font-semibold text-subtitle">Roadmap</h2>
          <SortSwitch order={order} onOrder={setOrder} />
          <RoadmapColumnsPicker columns={columns} />
          <Button variant="outline" onClick={() => dialog.show({ kind: 'milestone' })}>
            <Flag />
            Milestone
          </Button>
          <Button onClick={() => dialog.show({ kind: 'new' })}>
            <Plus />
            New phase
          </Button>
        </header>
      )}

      <RoadmapTimeline
        today={roadmap.today}
        from={roadmap.from}
        to={roadmap.to}
        range={roadmap.range}
        onRange={roadmap.setRange}
        custom={roadmap.custom}
        onCustom={roadmap.setCustom}
        customError={roadmap.customError}
        {...(isPhone && { hideControls: true, showWeight, onShowWeight: setShowWeight })}
        weeksError={roadmap.weeksError}
        weeks={roadmap.weeks}
        phases={phases}
        plans={roadmap.plans}
        mainPlanId={roadmap.mainPlanId}
        milestones={roadmap.milestones}
        onWeekClick={handleWeekClick}
        onPhaseClick={cards.focus}
        onBlockClick={showBlock}
      />

      {coaching.isLoading && <Skeleton className="h-40" />}
      {coaching.isFailed && <LoadFailed what="The phases" onRetry={coaching.reload} />}
      {!coaching.isLoading && !coaching.isFailed && phases.length === 0 && (
        <p className="py-6 text-center text-muted-foreground text-sm">No phases yet. Add one with New phase.</p>
      )}
      {orderPhases(phases, order).map((phase) => (
        <PhaseCard
          key={phase.id}
          clientId={clientId}
          phase={phase}
          stat={roadmap.stats?.find(({ phase_id }) => phase_id === phase.id)}
          open={cards.isOpen(phase.id)}
          onToggle={() => cards.toggle(phase.id)}
          plans={roadmap.plans}
          columns={columns.columns}
          highlight={cards.highlight}
          hasNote={hasNote}
          onInfo={(week, title, firstWeekOfBlock) => drawer.show({ week, title, firstWeekOfBlock })}
          onBlock={showBlock}
          onSetActive={() => dialog.show({ kind: 'activate', phase })}
          onEdit={() => dialog.show({ kind: 'edit', phase })}
          onDelete={() => removal.show(phase)}
        />
      ))}

      {block.props.open && block.subject && (
        <TrainingBlockPopup clientId={clientId} {...block.subject} onClose={block.close} />
      )}
      {drawer.props.open && drawer.subject && (
        <WeekDrawer clientId={clientId} orgId={orgId} {...drawer.subject} onClose={drawer.close} />
      )}
      {shown?.kind === 'new' && <NewPhaseEditor clientId={clientId} orgId={orgId} onClose={dialog.close} />}
      {shown?.kind === 'milestone' && <MilestoneDialog clientId={clientId} onClose={dialog.close} />}
      {shown?.kind === 'activate' && (
        <SetActivePhaseDialog
          clientId={clientId}
          orgId={orgId}
          phase={shown.phase}
          phases={coaching}
          onClose={dialog.close}
        />
      )}
      {shown?.kind === 'edit' && <EditPhaseDialog clientId={clientId} phase={shown.phase} onClose={dialog.close} />}
      <ConfirmDialog
        {...removal.props}
        destructive
        title={`Delete the phase "${removal.subject && phaseLabel(removal.subject)}"?`}
        description={removal.subject && (goesText(removal.subject) ?? staysText(removal.subject, basis))}
        confirmLabel="Delete"
        onConfirm={() => coaching.deletePhase.mutateAsync((removal.subject as CoachingPhase).id)}
      />
    </div>
  )
}

/**
 * The order here is the order of the buttons. The type ties each value to one that orderPhases
 * accepts.
 */
const ORDERS: { value: PhaseOrder; label: string }[] = [
  { value: 'current', label: 'Current first' },
  { value: 'oldest', label: 'Oldest first' },
]

/**
 * Holds no state: the pressed button follows from the order passed in, and a click only reports
 * the new value. The visible word "Sort" is hidden from screen readers because the legend already
 * names the group for them.
 */
function SortSwitch({ order, onOrder }: { order: PhaseOrder; onOrder: (order: PhaseOrder) => void }) {
  return (
    <fieldset className="flex items-center gap-2 text-dense">
      <legend className="sr-only">Sort</legend>
      <span aria-hidden className="text-muted-foreground">
        Sort
      </span>
      <span className="flex rounded-control bg-muted p-0.5">
        {ORDERS.map(({ value, label }) => (
          <button
            key={value}
            type="button"
            aria-pressed={value === order}
            onClick={() => onOrder(value)}
            className={cn(
              'min-h-8 rounded-[6px] px-2.5 text-xs transition-colors touch:min-h-11',
              value === order ? 'bg-card font-medium shadow-hairline' : 'text-muted-foreground hover:text-foreground',
            )}
          >
            {label}
          </button>
        ))}
      </span>
    </fieldset>
  )
}
