/*
 * Lets a coach tick habits in the organisation's library and give them to a client, or write a new
 * habit into that library from within the same dialog. The library, the client's present habits
 * and the coach library together yield the groups on offer. Ticks and the half-typed habit live in
 * kept input, so they outlast closing the dialog. Submitting hands the ticked habits to the host,
 * whereas the nested form only extends the library; a habit made there still has to be ticked.
 */
import { ListChecks } from 'lucide-react'
import { useState } from 'react'
import { Badge } from '@/components/ui/Badge'
import { Checkbox } from '@/components/ui/Checkbox'
import { FormDialog } from '@/components/ui/FormDialog'
import { Label } from '@/components/ui/Label'
import { LoadFailed } from '@/components/ui/LoadFailed'
import { Skeleton } from '@/components/ui/Skeleton'
import { useCoachLibrary } from '@/hooks/daily-data/useCoachLibrary'
import { useOrgHabits } from '@/hooks/daily-data/useOrgHabits'
import { useKeptInput } from '@/hooks/editing/useKeptInput'
import type { DialogProps } from '@/hooks/useDialog'
import { toggled } from '@/lib/base/lists'
import { type HabitGroup, habitCandidates } from '@/lib/daily-data/habitGroups'
import { habitGoalText, type OrgHabit } from '@/lib/daily-data/habits'
import { CustomHabitForm, EMPTY_HABIT } from './CustomHabitForm'

interface HabitsEditorProps extends DialogProps {
  clientId: string
  orgId: string
  existingHabitKeys: string[]
  onAddHabits: (habits: OrgHabit[]) => Promise<unknown>
}

/**
 * A function, so that each use gets a fresh object and its own array of ticks.
 */
const blank = () => ({ ticked: [] as string[], habit: EMPTY_HABIT })

/** Picks habits of the organisation's library for a client. What is ticked stays so when it is closed. */
export function HabitsEditor({ clientId, orgId, existingHabitKeys, onAddHabits, ...dialog }: HabitsEditorProps) {
  const library = useOrgHabits(orgId)
  const coachLibrary = useCoachLibrary(orgId)
  // The client's id is part of the key, so ticks made for one client do not turn up for another.
  const input = useKeptInput(`add-habits:${clientId}`, blank)
  const { ticked, habit } = input.values
  const [isCreating, setIsCreating] = useState(false)

  // Without the coach library nothing is known to be left out.
  const offered = coachLibrary.isLoading || coachLibrary.isError ? null : coachLibrary.data
  // Until the library has loaded, an empty list stands in for it and no groups of its habits can
  // appear.
  const groups = habitCandidates(library.data ?? [], existingHabitKeys, offered)
  // Built from the groups on offer, not from the ticks. If "walk" and "read" are ticked but only
  // "walk" is still in a group, the button reads "Add (1)" and only that habit is sent. The order
  // follows the groups, not the order of ticking.
  const chosen = groups.flatMap((group) => group.habits).filter(({ key }) => ticked.includes(key))

  async function handleAdd() {
    // The ticks are cleared after the host has finished. If adding fails, the rejection leaves
    // this method here and the ticks remain for another try.
    await onAddHabits(chosen)
    // Names only the ticks, so a habit being typed in the nested form is kept.
    input.change({ ticked: [] })
  }

  // Works from the last kept values, so two quick ticks are both counted even if no render lies
  // between them.
  const toggle = (key: string) => input.change((last) => ({ ticked: toggled(last.ticked, key) }))

  // A typed name alone makes the dialog dirty but does not enable submitting, which needs a ticked
  // habit. The nested form appears only with library data, because it needs the existing keys to
  // build a new one. A failed reload shows the error only when there is no earlier data to go on
  // with.
  return (
    <FormDialog
      right="can_manage_clients"
      {...dialog}
      icon={<ListChecks />}
      title="Add Habits from Library"
      isDirty={chosen.length > 0 || habit.name.trim() !== ''}
      keepsInput={input}
      autoFocus={false}
      canSubmit={chosen.length > 0}
      onSubmit={handleAdd}
      submitLabel={chosen.length > 0 ? `Add (${chosen.length})` : 'Add'}
    >
      {library.isLoading && <Skeleton className="h-48" />}
      {library.isError && !library.data && <LoadFailed what="The habit library" onRetry={library.refetch} />}
      {library.data && groups.length === 0 && !isCreating && (
        <p className="text-muted-foreground text-sm">No more habits to add.</p>
      )}
      {groups.map((group) => (
        <HabitChoices key={group.category} group={group} ticked={ticked} onToggle={toggle} />
      ))}
      {library.data && (
        <CustomHabitForm
          orgId={orgId}
          takenKeys={library.data.map(({ key }) => key)}
          isOpen={isCreating}
          onOpenChange={setIsCreating}
          habit={habit}
          onChange={(habit) => input.change({ habit })}
        />
      )}
    </FormDialog>
  )
}

interface HabitChoicesProps {
  group: HabitGroup
  ticked: string[]
  onToggle: (key: string) => void
}

/**
 * Draws one category, with the number of habits on offer beside its name. The checkboxes hold no
 * state of their own: a click reports the key, and the tick appears once the kept input has
 * changed. The goal text is shown only for numeric habits that have a unit.
 */
function HabitChoices({ group, ticked, onToggle }: HabitChoicesProps) {
  return (
    <fieldset>
      <legend className="mb-1 flex items-center gap-2 font-semibold text-dense">
        {group.emoji} {group.label} <Badge>{group.habits.length}</Badge>
      </legend>
      {group.habits.map((habit) => (
        <Label
          key={habit.key}
          className="-mx-2 flex min-h-9 cursor-pointer items-center gap-2.5 rounded-control px-2 text-sm hover:bg-accent/50 touch:min-h-11"
        >
          <Checkbox checked={ticked.includes(habit.key)} onCheckedChange={() => onToggle(habit.key)} />
          <span className="wrap-anywhere min-w-0 flex-1">
            {habit.emoji} {habit.name}
          </span>
          {habit.input_mode === 'numeric' && habit.goal_unit && (
            <span className="shrink-0 text-muted-foreground text-xs">{habitGoalText(habit)}</span>
          )}
        </Label>
      ))}
    </fieldset>
  )
}
