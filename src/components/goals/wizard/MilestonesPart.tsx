/*
 * Lists a client's milestones by date and adds new ones from a small name and date form. Both the
 * form's submit and the Continue button go through the same adding step, so a milestone that was
 * typed but not added is stored before the wizard moves on. Continue appears once at least one
 * milestone is stored; until then the part offers Skip.
 */
import { useState } from 'react'
import { Button } from '@/components/ui/Button'
import { UnsavedChangesGuard } from '@/components/ui/editing/UnsavedChangesGuard'
import { Input } from '@/components/ui/Input'
import { LoadFailed } from '@/components/ui/LoadFailed'
import { useComposer } from '@/hooks/editing/useComposer'
import { useClientToday } from '@/hooks/goals/useClientToday'
import { useCreateMilestone, useMilestones } from '@/hooks/goals/useMilestones'
import { toast } from '@/hooks/toast'
import { formatMonthDayYear } from '@/lib/base/dayTexts'
import { byDate } from '@/lib/goals/milestones'
import { PartMoves, SkipButton, type WizardPartProps } from './parts'

export function MilestonesPart({ clientId, onContinue, onSkip }: WizardPartProps) {
  const today = useClientToday(clientId)
  const milestones = useMilestones(clientId)
  const create = useCreateMilestone(clientId)
  const [name, setName] = useState('')
  const [date, setDate] = useState('')
  const send = useComposer(name === '')
  // An empty list stands in while loading and after a failed load, so Skip is what shows in both
  // cases.
  const stored = milestones.data ?? []

  /** True once nothing typed is left to be stored. */
  async function addTyped(): Promise<boolean> {
    // The form has the browser's own validation turned off, so missing fields are caught here. A
    // name of spaces alone counts as missing, and so does a date that isn't complete, which a date
    // input reports as an empty string.
    if (!name.trim() || !date) {
      toast.error('Name and date are needed')
      return false
    }
    try {
      // Awaited inside the try, so that a rejection reaches the catch and the fields below aren't
      // cleared.
      await send(() => create.mutateAsync({ name: name.trim(), date, note: null }))
    } catch {
      // It has been reported, and the fields keep their contents.
      return false
    }
    // Both fields are emptied after the milestone is stored, which also switches off the unsaved
    // changes guard.
    setName('')
    setDate('')
    toast.success('Milestone added')
    return true
  }

  return (
    <>
      <UnsavedChangesGuard when={name !== '' || date !== ''} isSaving={create.isPending} />
      {milestones.isError && !milestones.data && (
        <LoadFailed inline what="The milestones" onRetry={milestones.refetch} />
      )}
      {stored.length > 0 && (
        <ul className="text-dense">
          {stored.toSorted(byDate).map((milestone) => (
            <li key={milestone.id} className="wrap-anywhere">
              {milestone.name} <span className="text-muted-foreground">{formatMonthDayYear(milestone.date)}</span>
            </li>
          ))}
        </ul>
      )}
      <form
        noValidate
        className="flex flex-wrap gap-2"
        onSubmit={(event) => {
          // Keeps the browser from submitting the form itself, which would reload the page.
          event.preventDefault()
          // React events bubble through the component tree, so without this a form around the
          // wizard would take the submit for its own.
          event.stopPropagation()
          // The result isn't needed here, and failures of the request are caught inside.
          void addTyped()
        }}
      >
        <Input
          aria-label="Milestone name"
          maxLength={200}
          className="min-w-40 flex-1"
          value={name}
          readOnly={create.isPending}
          placeholder="e.g. Holiday in Crete"
          onChange={(event) => setName(event.target.value)}
        />
        <Input
          type="date"
          aria-label="Milestone date"
          className="w-auto"
          min={today}
          value={date}
          readOnly={create.isPending}
          onChange={(event) => setDate(event.target.value)}
        />
        <Button type="submit" variant="secondary" busy={create.isPending}>
          Add
        </Button>
      </form>
      <PartMoves>
        {stored.length > 0 ? (
          <Button
            disabled={create.isPending}
            onClick={async () => {
              // A blank name means there is nothing to add, even with a date picked, and the
              // wizard moves on. A name without a date goes to addTyped, which shows the error and
              // returns false, so the part stays open.
              if (name.trim() === '' || (await addTyped())) onContinue()
            }}
          >
            Continue
          </Button>
        ) : (
          <SkipButton onSkip={onSkip} />
        )}
      </PartMoves>
    </>
  )
}
