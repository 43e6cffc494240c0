/*
 * Renders a compact form that turns a planned phase into the running one from within its list
 * entry. It keeps no state itself: the start date, the edited changes and the pending, dirty and
 * complete flags come from usePhaseActivation, and the inputs write back through its setters. The
 * date typed here is also handed to WhatChangesEditor, so the editor works with the same start.
 * Start calls activate and closes the form once that promise resolves, while Cancel closes it
 * directly.
 */
import { Button } from '@/components/ui/Button'
import { UnsavedChangesGuard } from '@/components/ui/editing/UnsavedChangesGuard'
import { Input } from '@/components/ui/Input'
import type { CoachingPhases } from '@/hooks/goals/useCoachingPhases'
import { usePhaseActivation } from '@/hooks/goals/usePhaseActivation'
import type { CoachingPhase } from '@/lib/goals/phases'
import { WhatChangesEditor } from './WhatChangesEditor'

interface InlineActivationProps {
  clientId: string
  orgId: string
  phase: CoachingPhase
  coaching: CoachingPhases
  onClose: () => void
}

/** Starts a planned phase without leaving the list. */
export function InlineActivation({ clientId, orgId, phase, coaching, onClose }: InlineActivationProps) {
  const form = usePhaseActivation(clientId, phase, coaching)
  // While the activation is pending the whole block is inert, so neither the date nor the changes
  // can be altered under a running save. Start needs both a date and complete changes.
  return (
    <div inert={form.isPending} className="mt-1 flex flex-col gap-3 border-border border-t pt-3">
      <UnsavedChangesGuard when={form.isDirty} isSaving={form.isPending} />
      <div className="flex flex-wrap gap-2">
        <Input
          type="date"
          aria-label="Start date"
          className="h-8 w-auto flex-1 text-dense"
          value={form.startDate}
          onChange={(event) => form.setStartDate(event.target.value)}
        />
        <Button
          size="sm"
          disabled={!form.startDate || !form.isComplete}
          busy={form.isPending}
          // A failure has been reported; the form stays with all that was typed.
          onClick={() => void form.activate().then(onClose, () => {})}
        >
          Start
        </Button>
        <Button variant="ghost" size="sm" disabled={form.isPending} onClick={onClose}>
          Cancel
        </Button>
      </div>
      {form.replacedText && <p className="text-muted-foreground text-xs">{form.replacedText}</p>}
      <WhatChangesEditor
        clientId={clientId}
        orgId={orgId}
        value={form.changes}
        onChange={form.setChanges}
        startDate={form.startDate}
      />
    </div>
  )
}
