/*
 * Shows the weekly form that a client has been assigned and, below it, the check-ins already sent,
 * as a spreadsheet or a timeline. Both parts load on their own, so one can fail while the other
 * still works. The list of sent check-ins owns the selection: both views read the same set and
 * report clicks to the same toggle, so a selection survives a change of view. Once two are
 * selected they can be compared, and a single one opens in the answers dialog.
 */
import { useQuery } from '@tanstack/react-query'
import { CalendarDays, ClipboardList, LayoutGrid, Plus } from 'lucide-react'
import { useState } from 'react'
import { AssignFormModal } from '@/components/forms/AssignFormModal'
import { CheckInsNotShared } from '@/components/forms/checkIns/CheckInsNotShared'
import { SubmissionAnswersDialog } from '@/components/forms/SubmissionAnswersDialog'
import { CompareCheckInsDialog } from '@/components/progress/checkIns/CompareCheckInsDialog'
import { Badge } from '@/components/ui/Badge'
import { Button } from '@/components/ui/Button'
import { Card } from '@/components/ui/Card'
import { EmptyState } from '@/components/ui/EmptyState'
import { LoadFailed } from '@/components/ui/LoadFailed'
import { VirtualList } from '@/components/ui/lists/VirtualList'
import { SegmentedChoice } from '@/components/ui/SegmentedChoice'
import { Spinner } from '@/components/ui/Spinner'
import { useClientCheckIns } from '@/hooks/client/useClientCheckIns'
import { useOrg } from '@/hooks/core/useOrg'
import { useQuestionDirection } from '@/hooks/forms/useQuestionDirection'
import { useDialog } from '@/hooks/useDialog'
import { currentCheckInQuery } from '@/lib/forms/cache'
import type { FormSubmission } from '@/lib/forms/records'
import { CheckInAnswersTable } from './CheckInAnswersTable'
import { CheckInTimelineRow } from './CheckInTimelineRow'

interface WeeklyCheckInsProps {
  clientId: string
}

/** The check-ins that a client has sent, and the form that they answer. */
export function WeeklyCheckIns({ clientId }: WeeklyCheckInsProps) {
  const { permissions } = useOrg()
  // The check stands above the two parts that load data. Without the permission they are not
  // mounted, so their queries do not start from here.
  if (!permissions.can_view_check_ins) {
    return (
      <Card>
        <CheckInsNotShared />
      </Card>
    )
  }
  return (
    <div className="flex flex-col gap-3">
      <WeeklyCheckInHeader clientId={clientId} />
      <SentCheckIns clientId={clientId} />
    </div>
  )
}

/**
 * Names the assigned form and its day, and opens the dialog that assigns another. It stays in
 * place when the client has not sent anything yet.
 */
function WeeklyCheckInHeader({ clientId }: WeeklyCheckInsProps) {
  // The data is undefined until it has loaded, null when no form is assigned, and otherwise the
  // assignment. The button waits until it is no longer undefined, and its text then depends on
  // whether there is something to change. An assignment already in hand stays on the screen when a
  // later fetch fails.
  const { data: assignment, isPending, isError, isFetching, refetch } = useQuery(currentCheckInQuery(clientId))
  const dialog = useDialog()
  return (
    <div className="flex flex-wrap items-center gap-2">
      {isPending && <Spinner />}
      {isError && !assignment && <LoadFailed inline what="The weekly check-in" busy={isFetching} onRetry={refetch} />}
      {assignment && (
        <>
          <Badge>
            <ClipboardList />
            {assignment.form?.name || 'Weekly Check-in'}
          </Badge>
          {assignment.check_in_day && <Badge variant="outline">{assignment.check_in_day}</Badge>}
        </>
      )}
      {assignment === null && <p className="text-muted-foreground text-sm">No weekly check-in assigned</p>}
      {assignment !== undefined && (
        <Button
          variant={assignment ? 'outline' : 'default'}
          size="sm"
          className="ml-auto"
          onClick={() => dialog.show()}
        >
          {assignment ? (
            'Change'
          ) : (
            <>
              <Plus />
              Assign Weekly Check-in
            </>
          )}
        </Button>
      )}
      <AssignFormModal {...dialog.props} clientId={clientId} />
    </div>
  )
}

/**
 * "as const" keeps the values as the literals "spreadsheet" and "timeline" instead of plain
 * strings, which is what the state behind the switch accepts.
 */
const VIEWS = [
  {
    value: 'spreadsheet',
    label: (
      <span className="flex items-center gap-1.5">
        <LayoutGrid className="size-4" />
        Spreadsheet
      </span>
    ),
  },
  { value: 'timeline', label: 'Timeline' },
] as const

/** Only two can be compared. */
const MOST_SELECTED = 2

function SentCheckIns({ clientId }: WeeklyCheckInsProps) {
  // All the hooks stand above the early returns below, because React needs the same hooks in the
  // same order on each render.
  const { data: checkIns, error, isPending, isFetching, refetch } = useClientCheckIns(clientId)
  const [view, setView] = useState<'spreadsheet' | 'timeline'>('spreadsheet')
  // Ids and not submissions, so a refetch that brings new objects for the same check-ins does not
  // lose the selection.
  const [selectedIds, setSelectedIds] = useState<ReadonlySet<string>>(new Set())
  // Carries the check-in to show as its subject. Both views open it through show, the table by
  // passing that function on directly.
  const opened = useDialog<FormSubmission>()
  const compare = useDialog()
  const directionOf = useQuestionDirection()

  if (isPending) {
    return (
      <Card className="flex justify-center py-16">
        <Spinner className="size-8" />
      </Card>
    )
  }
  // The error counts only when there is no list at all; check-ins loaded earlier stay visible if a
  // refetch fails.
  if (!checkIns) {
    return (
      <Card>
        <LoadFailed what="Check-ins" error={error} busy={isFetching} onRetry={refetch} />
      </Card>
    )
  }
  if (checkIns.length === 0) {
    return (
      <Card>
        <EmptyState
          icon={<CalendarDays />}
          title="No check-ins yet"
          description="Check-ins will appear here when the client submits them"
        />
      </Card>
    )
  }

  // Follows the order of the list and not of the clicks: in a list a, b, c, selecting c and then a
  // gives a as first and c as second. An id whose check-in is no longer in the list does not count
  // towards the limit or the badge.
  const selected = checkIns.filter(({ id }) => selectedIds.has(id))
  // Either is undefined while fewer than two are selected, and the compare dialog is mounted only
  // when both exist.
  const [first, second] = selected

  function toggle(id: string) {
    // A copy, because React skips the update when it is given the same set again.
    const next = new Set(selectedIds)
    // delete returns true if the id was there, so a second click only removes it. Otherwise the id
    // is added while there is room: with a and b selected, a click on c changes nothing, and a
    // click on a leaves b.
    if (!next.delete(id) && selected.length < MOST_SELECTED) next.add(id)
    setSelectedIds(next)
  }

  return (
    <Card className="min-w-0 p-4 phone:p-3">
      <div className="mb-3 flex flex-wrap items-center gap-2">
        <h3 className="mr-auto font-semibold text-heading">Weekly Check-ins</h3>
        <SegmentedChoice aria-label="View" value={view} options={VIEWS} onChange={setView} />
        <Button variant="outline" size="sm" disabled={selected.length !== MOST_SELECTED} onClick={() => compare.show()}>
          Compare
          {selected.length > 0 && (
            <Badge>
              {selected.length}/{MOST_SELECTED}
            </Badge>
          )}
        </Button>
      </div>
      {view === 'spreadsheet' ? (
        <CheckInAnswersTable
          checkIns={checkIns}
          selectedIds={selectedIds}
          onToggleSelect={toggle}
          onViewCheckIn={opened.show}
          directionOf={directionOf}
        />
      ) : (
        <div className="h-[500px] overflow-y-auto overscroll-contain pr-1 phone:h-auto phone:overflow-visible phone:pr-0">
          <VirtualList
            items={checkIns}
            rowHeight={68}
            gap={8}
            getKey={({ id }) => id}
            renderItem={(checkIn) => (
              <CheckInTimelineRow
                checkIn={checkIn}
                isSelected={selectedIds.has(checkIn.id)}
                onToggle={() => toggle(checkIn.id)}
                onOpen={() => opened.show(checkIn)}
              />
            )}
          />
        </div>
      )}
      <SubmissionAnswersDialog {...opened.props} submission={opened.subject} />
      {first && second && <CompareCheckInsDialog {...compare.props} checkIn1={first} checkIn2={second} />}
    </Card>
  )
}
