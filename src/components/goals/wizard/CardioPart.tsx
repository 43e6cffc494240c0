import { useState } from 'react'
import { Button } from '@/components/ui/Button'
import { Input } from '@/components/ui/Input'
import { NumberField } from '@/components/ui/NumberField'
import { UnsavedChangesGuard } from '@/components/ui/UnsavedChangesGuard'
import { useCardioTarget } from '@/hooks/goals/useCardioTarget'
import { toast } from '@/hooks/toast'
import { parseMinutesRange } from '@/lib/goals/targetTexts'
import { PartMoves, SkipButton, type WizardPartProps } from './parts'

export function CardioPart({ clientId, orgId, onContinue, onSkip }: WizardPartProps) {
  const { save } = useCardioTarget(clientId, orgId)
  const [minutes, setMinutes] = useState('')
  const [sessions, setSessions] = useState<number | null>(null)

  function handleSave() {
    const range = parseMinutesRange(minutes)
    if (!range) return toast.error('Minutes: one number (90) or a range (90-110), low to high.')
    const target = { minutes_per_week: range.min, minutes_max_per_week: range.max, sessions_per_week: sessions }
    save.mutate({ target }, { onSuccess: onContinue })
  }

  return (
    <>
      <UnsavedChangesGuard when={(minutes !== '' || sessions !== null) && !save.isPending} />
      <div className="flex flex-wrap items-center gap-2">
        <Input
          aria-label="Cardio minutes a week"
          autoComplete="off"
          className="w-36"
          value={minutes}
          placeholder="90 or 90-110"
          onChange={(event) => setMinutes(event.target.value)}
        />
        <span className="text-muted-foreground text-xs">min a week</span>
        <NumberField
          whole
          min={0}
          max={50}
          aria-label="Cardio sessions a week"
          className="w-44"
          value={sessions}
          placeholder="Sessions (optional)"
          onChange={setSessions}
        />
      </div>
      <PartMoves>
        <Button disabled={minutes.trim() === ''} busy={save.isPending} onClick={handleSave}>
          Save & continue
        </Button>
        <SkipButton onSkip={onSkip} />
      </PartMoves>
    </>
  )
}
