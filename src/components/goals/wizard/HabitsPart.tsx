/*
 * Offers the organization's habit library as toggles and adds the chosen habits to the client when
 * the wizard moves on. Habits the client holds already are shown as pressed and can't be toggled,
 * so this part adds but doesn't remove. The selection lives here until it is sent, whereas the
 * habit library dialog adds through the same mutation directly. Both routes meet in the list of
 * held keys, which filters the selection.
 */
import { useState } from 'react'
import { HabitsEditor } from '@/components/goals/habits/HabitsEditor'
import { Button } from '@/components/ui/Button'
import { UnsavedChangesGuard } from '@/components/ui/editing/UnsavedChangesGuard'
import { LoadFailed } from '@/components/ui/LoadFailed'
import { Skeleton } from '@/components/ui/Skeleton'
import { useClientHabits } from '@/hooks/daily-data/useClientHabits'
import { useOrgHabits } from '@/hooks/daily-data/useOrgHabits'
import { useDialog } from '@/hooks/useDialog'
import { cn } from '@/lib/base/classes'
import { habitGoalText } from '@/lib/daily-data/habits'
import { PartMoves, SkipButton, type WizardPartProps } from './parts'

export function HabitsPart({ clientId, orgId, onContinue, onSkip }: WizardPartProps) {
  const library = useOrgHabits(orgId)
  const client = useClientHabits(clientId, orgId)
  const picker = useDialog()
  const [chosen, setChosen] = useState<string[]>([])
  // Habits are matched by key throughout, both here and in the library dialog.
  const held = client.habits.map(({ key }) => key)
  // Derived on each render, so a habit added meanwhile through the dialog drops out and isn't sent
  // twice. With two habits chosen and one of them now held, one is sent and the button reads "Add
  // 1 & continue". It is empty until the library has loaded.
  const toAdd = (library.data ?? []).filter(({ key }) => chosen.includes(key) && !held.includes(key))

  // With nothing to add it goes straight on. A rejection is turned into null and any falsy result
  // stops the move as well, so addHabits has to resolve to something truthy.
  async function handleContinue() {
    // A failure has been reported; the selection stays for another try.
    if (toAdd.length > 0 && !(await client.addHabits.mutateAsync(toAdd).catch(() => null))) return
    // Emptied after the habits are stored and before moving on; clearing it earlier would lose the
    // selection on a failure.
    setChosen([])
    onContinue()
  }

  // A library refetch that fails while older data is at hand doesn't count as a failure, so the
  // toggles stay usable.
  const isFailed = (library.isError && !library.data) || client.isFailed
  return (
    <>
      <UnsavedChangesGuard when={toAdd.length > 0} isSaving={client.addHabits.isPending} />
      {(library.isLoading || client.isLoading) && <Skeleton className="h-24" />}
      {isFailed && (
        <LoadFailed inline what="The habits" onRetry={() => Promise.all([library.refetch(), client.reload()])} />
      )}
      {library.data && !client.isLoading && !client.isFailed && (
        <div inert={client.addHabits.isPending} className="flex flex-wrap gap-1.5">
          {library.data.map((habit) => {
            const isHeld = held.includes(habit.key)
            // Held habits count as chosen for the look of the button, yet they don't get into the
            // chosen keys this way, because their button is disabled.
            const isChosen = isHeld || chosen.includes(habit.key)
            const goal = habitGoalText(habit)
            return (
              <button
                key={habit.key}
                type="button"
                aria-pressed={isChosen}
                disabled={isHeld}
                onClick={() => setChosen(isChosen ? chosen.filter((key) => key !== habit.key) : [...chosen, habit.key])}
                className={cn(
                  'min-h-8 rounded-full border px-3 text-left text-xs transition-colors disabled:opacity-60 touch:min-h-11',
                  isChosen ? 'border-primary bg-primary/8' : 'border-border bg-card hover:bg-accent',
                )}
              >
                {habit.emoji} {habit.name}
                {goal && ` · ${goal}`}
              </button>
            )
          })}
        </div>
      )}
      <PartMoves>
        <Button busy={client.addHabits.isPending} onClick={handleContinue}>
          {toAdd.length > 0 ? `Add ${toAdd.length} & continue` : 'Continue'}
        </Button>
        <SkipButton onSkip={onSkip} />
        <Button variant="link" onClick={() => picker.show()}>
          Habit library…
        </Button>
      </PartMoves>
      <HabitsEditor
        {...picker.props}
        clientId={clientId}
        orgId={orgId}
        existingHabitKeys={held}
        onAddHabits={client.addHabits.mutateAsync}
      />
    </>
  )
}
