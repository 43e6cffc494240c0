/*
 * Shows a client's milestones split into upcoming and past, and lets the user add or remove them.
 * MilestonesList loads the data, splits it around the client's today and holds the state shared by
 * both layouts: whether past ones show, and whether the add dialog is open. It then renders either
 * the desk or the phone list with the same props. Both lists only report clicks back up; the
 * removal itself runs through the mutation held in the parent.
 */
import { Flag, Plus, Trash2 } from 'lucide-react'
import { useState } from 'react'
import type { Fold } from '@/components/goals/fold'
import { RemoveTargetButton } from '@/components/goals/targets/RemoveTargetButton'
import { rowActionClasses } from '@/components/goals/targets/rowActions'
import { TargetSection } from '@/components/goals/targets/TargetSection'
import { Button } from '@/components/ui/Button'
import { LoadFailed } from '@/components/ui/LoadFailed'
import { BottomSheet } from '@/components/ui/phone/BottomSheet'
import { MobileList, MobileListAddRow, MobileListEmpty, MobileListRow } from '@/components/ui/phone/MobileList'
import { SheetRow } from '@/components/ui/phone/SheetRow'
import { Skeleton } from '@/components/ui/Skeleton'
import { ToneIcon } from '@/components/ui/ToneIcon'
import { useClientToday } from '@/hooks/goals/useClientToday'
import { useMilestones, useRemoveMilestone } from '@/hooks/goals/useMilestones'
import { usePhoneLayout } from '@/hooks/layout'
import { useDialog } from '@/hooks/useDialog'
import type { IsoDay } from '@/lib/base/dates'
import { formatMilestoneDate } from '@/lib/base/dayTexts'
import { type Milestone, relativeWeekLabel, splitMilestones } from '@/lib/goals/milestones'
import { MilestoneDialog } from './MilestoneDialog'

interface MilestonesListProps {
  clientId: string
  fold?: Fold
}

/** The dates that matter to a client, with the weeks until them. */
export function MilestonesList({ clientId, fold }: MilestonesListProps) {
  const today = useClientToday(clientId)
  const milestones = useMilestones(clientId)
  const remove = useRemoveMilestone(clientId)
  const adding = useDialog()
  // Kept here and not in the two lists, so that the choice survives a switch between the desk and
  // the phone layout, which unmounts one list and mounts the other.
  const [showsPast, setShowsPast] = useState(false)
  // While nothing is loaded both parts are empty, so an empty upcoming alone does not prove that
  // there are none. The summary therefore looks at milestones.data before it says "none ahead".
  const { upcoming, past } = splitMilestones(milestones.data ?? [], today)
  // The summary names the first upcoming entry, so it relies on the order in which splitMilestones
  // returns them.
  const [next] = upcoming
  const List = usePhoneLayout() ? PhoneMilestones : DeskMilestones

  // The error shows only when there is no data at all: if a later reload fails, the list already
  // loaded stays on screen. MilestoneDialog counts as open for as long as it is mounted, so it is
  // rendered only while the dialog state is open.
  return (
    <>
      <TargetSection
        icon={<Flag />}
        tone="sleep"
        label="Milestones"
        summary={next ? `${next.name} · ${relativeWeekLabel(next.date, today)}` : milestones.data ? 'none ahead' : ''}
        fold={fold}
        actions={
          <Button variant="ghost" size="sm" aria-label="Add milestone" onClick={() => adding.show()}>
            <Plus />
            Add
          </Button>
        }
      >
        {milestones.isLoading && <Skeleton className="h-9" />}
        {milestones.isError && !milestones.data && (
          <LoadFailed inline what="The milestones" onRetry={milestones.refetch} />
        )}
        {milestones.data && (
          <List
            upcoming={upcoming}
            past={past}
            today={today}
            showsPast={showsPast}
            onTogglePast={() => setShowsPast(!showsPast)}
            isRemoving={remove.isPending}
            onRemove={remove.mutate}
            onAdd={() => adding.show()}
          />
        )}
      </TargetSection>
      {adding.props.open && <MilestoneDialog clientId={clientId} onClose={adding.close} />}
    </>
  )
}

/**
 * The common contract of both layouts, which lets the parent swap one for the other. The desk list
 * leaves onAdd unused, because there the section header holds the add button.
 */
interface ListProps {
  upcoming: Milestone[]
  past: Milestone[]
  today: IsoDay
  showsPast: boolean
  onTogglePast: () => void
  /**
   * One flag for the whole list: while one removal is pending, removing is disabled for every
   * milestone, not just for the one concerned.
   */
  isRemoving: boolean
  onRemove: (milestone: Milestone) => void
  onAdd: () => void
}

/**
 * With three past milestones it reads "Past (3)" while they are hidden and "Hide past" once they
 * show.
 */
const pastLabel = ({ showsPast, past }: Pick<ListProps, 'showsPast' | 'past'>) =>
  showsPast ? 'Hide past' : `Past (${past.length})`

function DeskMilestones(props: ListProps) {
  const { upcoming, past, today, showsPast, onTogglePast, isRemoving, onRemove } = props
  // Past entries go below the upcoming ones. With two upcoming and three past, the list has two
  // rows at first and five after the toggle.
  const shown = showsPast ? [...upcoming, ...past] : upcoming
  return (
    <>
      {upcoming.length === 0 && <p className="py-1.5 text-muted-foreground text-sm">No upcoming milestones.</p>}
      <ul>
        {shown.map((milestone) => (
          <li
            key={milestone.id}
            title={milestone.note ?? undefined}
            className="group flex min-h-8 items-center gap-2 text-dense"
          >
            <Flag aria-hidden className="size-3.5 shrink-0 text-tone-sleep" />
            <span className="wrap-anywhere min-w-0">
              {milestone.name}{' '}
              <span className="text-muted-foreground">· {formatMilestoneDate(milestone.date, today)}</span>
            </span>
            <span className={rowActionClasses}>
              <RemoveTargetButton
                label={milestone.name}
                disabled={isRemoving}
                onRemove={() => onRemove(milestone)}
                className="size-5"
              />
            </span>
            <span className="ml-auto shrink-0 text-muted-foreground text-xs">
              {relativeWeekLabel(milestone.date, today)}
            </span>
          </li>
        ))}
      </ul>
      {past.length > 0 && (
        <Button variant="ghost" size="sm" className="-ml-2.5 text-muted-foreground" onClick={onTogglePast}>
          {pastLabel(props)}
        </Button>
      )}
    </>
  )
}

function PhoneMilestones(props: ListProps) {
  const { upcoming, past, today, showsPast, onTogglePast, isRemoving, onRemove, onAdd } = props
  // One sheet serves all rows: a tap stores the milestone as the subject of the dialog, and the
  // sheet reads its title, date and note from there.
  const actions = useDialog<Milestone>()
  // May be missing as long as no row was tapped, hence the checks on chosen below.
  const chosen = actions.subject
  const when = ({ date }: Milestone) => `${formatMilestoneDate(date, today)} · ${relativeWeekLabel(date, today)}`
  // Used for upcoming and past rows alike. The filter drops a missing note, so the sublabel does
  // not end in a stray dot.
  const row = (milestone: Milestone) => (
    <MobileListRow
      key={milestone.id}
      icon={
        <ToneIcon tone="sleep" shape="circle">
          <Flag />
        </ToneIcon>
      }
      label={milestone.name}
      sublabel={[when(milestone), milestone.note].filter(Boolean).join(' · ')}
      onClick={() => actions.show(milestone)}
    />
  )
  // Unlike on the desk, the past rows come after the toggle, so the button keeps its place when
  // they unfold.
  return (
    <MobileList>
      {upcoming.length === 0 && <MobileListEmpty>No upcoming milestones.</MobileListEmpty>}
      {upcoming.map(row)}
      {past.length > 0 && (
        <button
          type="button"
          onClick={onTogglePast}
          className="min-h-11 w-full text-left text-muted-foreground text-sm"
        >
          {pastLabel(props)}
        </button>
      )}
      {showsPast && past.map(row)}
      <MobileListAddRow label="Add milestone" onClick={onAdd} />
      <BottomSheet {...actions.props} title={chosen?.name} subtitle={chosen && when(chosen)}>
        {chosen?.note && <p className="wrap-anywhere whitespace-pre-line px-2 pb-2 text-sm">{chosen.note}</p>}
        <SheetRow
          destructive
          icon={<Trash2 />}
          label="Remove milestone"
          sublabel="Undo stays on screen for a few seconds"
          disabled={isRemoving}
          onClick={() => {
            // The sheet closes without waiting for the removal. The chosen milestone is a constant
            // of this render, so it is still at hand on the next line.
            actions.close()
            if (chosen) onRemove(chosen)
          }}
        />
      </BottomSheet>
    </MobileList>
  )
}
