/*
 * Lists the client's upcoming milestones and, below them, the new ones that are to be created
 * along with the phase. The existing ones are loaded here and are read-only; the new ones are held
 * in phase.values and can still be removed. The name and date being typed live in phase.values as
 * well, so this component keeps no state, and both Enter and the Add button hand over to
 * phase.addMilestone.
 */
import { Flag, Plus, X } from 'lucide-react'
import { Badge } from '@/components/ui/Badge'
import { Button } from '@/components/ui/Button'
import { Input } from '@/components/ui/Input'
import { LoadFailed } from '@/components/ui/LoadFailed'
import { useMilestones } from '@/hooks/goals/useMilestones'
import type { NewPhase } from '@/hooks/goals/useNewPhase'
import { formatMonthDay, formatMonthDayYear } from '@/lib/base/dayTexts'
import { type Milestone, relativeWeekLabel, splitMilestones } from '@/lib/goals/milestones'
import { ChangesFold } from './ChangesFold'

const nameAndDay = ({ name, date }: Pick<Milestone, 'name' | 'date'>) => `${name} · ${formatMonthDay(date)}`

/** The dates ahead, and new ones that come with the phase. */
export function MilestonesSection({ phase, clientId }: { phase: NewPhase; clientId: string }) {
  const { values, change, today, texts } = phase
  const milestones = useMilestones(clientId)
  // Past milestones are left out here. Until the data arrives the list is empty, and the summary
  // stays undefined instead of claiming "none ahead".
  const ahead = splitMilestones(milestones.data ?? [], today).upcoming
  // Shared by existing and new rows so that they line up; new rows add only a tint.
  const rowClass = 'flex min-h-8 flex-wrap items-center gap-x-2 rounded-control px-2 text-dense'
  // Removing a new milestone filters by id, not by name, so two entries with the same name and
  // date can be told apart. The change replaces the array and does not mutate it.
  return (
    <ChangesFold
      label="Milestones"
      summary={milestones.data && (ahead.map(nameAndDay).join(' · ') || 'none ahead')}
      changes={texts.milestones}
    >
      {milestones.isError && !milestones.data && (
        <LoadFailed inline what="The milestones" onRetry={milestones.refetch} />
      )}
      <ul>
        {ahead.map(({ id, name, date }) => (
          <li key={id} className={rowClass}>
            <Flag aria-hidden className="size-3.5 text-tone-sleep" />
            <span className="wrap-anywhere min-w-0">{name}</span>
            <span className="ml-auto text-muted-foreground text-xs">
              {formatMonthDayYear(date)} · {relativeWeekLabel(date, today)}
            </span>
          </li>
        ))}
        {values.milestones.map(({ id, name, date }) => (
          <li key={id} className={`${rowClass} bg-info/8`}>
            <Flag aria-hidden className="size-3.5 text-tone-sleep" />
            <span className="wrap-anywhere min-w-0">{name}</span>
            <Badge variant="info">New</Badge>
            <span className="ml-auto text-muted-foreground text-xs">{formatMonthDayYear(date)}</span>
            <Button
              variant="ghost"
              size="icon-sm"
              title="Remove"
              aria-label={`Remove ${name}`}
              onClick={() => change({ milestones: values.milestones.filter((one) => one.id !== id) })}
            >
              <X className="size-3.5" />
            </Button>
          </li>
        ))}
      </ul>
      <div className="mt-2 flex flex-wrap gap-2 px-2">
        <Input
          aria-label="Name of the new milestone"
          maxLength={200}
          className="h-8 min-w-40 flex-1 text-dense"
          value={values.milestoneName}
          placeholder="New milestone, e.g. Photo shoot"
          onChange={(event) => change({ milestoneName: event.target.value })}
          onKeyDown={(event) => {
            // Other keys go through to the input untouched.
            if (event.key !== 'Enter') return
            // Stops the browser's default for Enter, which inside a form would submit the whole
            // form when the user only means to add this one milestone.
            event.preventDefault()
            phase.addMilestone()
          }}
        />
        <Input
          type="date"
          aria-label="Date of the new milestone"
          className="h-8 w-auto text-dense"
          value={values.milestoneDate}
          onChange={(event) => change({ milestoneDate: event.target.value })}
        />
        <Button variant="secondary" size="sm" onClick={phase.addMilestone}>
          <Plus />
          Add
        </Button>
      </div>
    </ChangesFold>
  )
}
