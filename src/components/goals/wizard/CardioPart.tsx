/*
 * Edits a client's weekly cardio target: minutes typed as free text, plus an optional number of
 * sessions. Stored values fill the fields until something is typed, and typed values are kept
 * apart so that they win over the stored ones. Saving parses the minutes into a lower and an upper
 * bound, sends them with the sessions, and moves the wizard on once the save has succeeded.
 */
import { useState } from 'react'
import { Button } from '@/components/ui/Button'
import { UnsavedChangesGuard } from '@/components/ui/editing/UnsavedChangesGuard'
import { Input } from '@/components/ui/Input'
import { NumberField } from '@/components/ui/NumberField'
import { useCardioTarget } from '@/hooks/goals/useCardioTarget'
import { toast } from '@/hooks/toast'
import { formatMinMax, parseMinutesRange } from '@/lib/goals/targetTexts'
import { PartMoves, SkipButton, type WizardPartProps } from './parts'

export function CardioPart({ clientId, orgId, onContinue, onSkip }: WizardPartProps) {
  const { target: stored, isLoaded, save } = useCardioTarget(clientId, orgId)
  // Holds the touched fields alone. A missing key falls back to the stored value, while sessions
  // set to null means the field was cleared and is saved as null.
  const [typed, setTyped] = useState<{ minutes?: string; sessions?: number | null }>({})
  // The typed values must be spread last, or the stored ones would overwrite what is being
  // entered.
  const { minutes, sessions } = {
    minutes: formatMinMax(stored.minutes_per_week, stored.minutes_max_per_week),
    sessions: stored.sessions_per_week,
    ...typed,
  }

  function handleSave() {
    const range = parseMinutesRange(minutes)
    // Text that can't be parsed stops here, so nothing is sent and the field keeps it.
    if (!range) return toast.error('Minutes: one number (90) or a range (90-110), low to high.')
    const target = { minutes_per_week: range.min, minutes_max_per_week: range.max, sessions_per_week: sessions }
    save.mutate({ target }, { onSuccess: onContinue })
  }

  return (
    <>
      <UnsavedChangesGuard when={Object.keys(typed).length > 0} isSaving={save.isPending} />
      <div inert={save.isPending} className="flex flex-wrap items-center gap-2">
        <Input
          aria-label="Cardio minutes a week"
          autoComplete="off"
          className="w-36"
          value={minutes}
          placeholder="90 or 90-110"
          onChange={(event) => setTyped({ ...typed, minutes: event.target.value })}
        />
        <span className="text-muted-foreground text-xs">min a week</span>
        <NumberField
          min={0}
          max={50}
          aria-label="Cardio sessions a week"
          className="w-44"
          value={sessions}
          placeholder="Sessions (optional)"
          onChange={(sessions) => setTyped({ ...typed, sessions })}
        />
      </div>
      <PartMoves>
        <Button disabled={!isLoaded || minutes.trim() === ''} busy={save.isPending} onClick={handleSave}>
          Save & continue
        </Button>
        <SkipButton onSkip={onSkip} />
      </PartMoves>
    </>
  )
}
