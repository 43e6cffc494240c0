/*
 * Shows the review target as text and, for those who may edit, swaps it for a small form. One
 * piece of state decides which of the two is drawn: null is the text, a string is the form with
 * what has been typed. The pencil fills that string from the current hours, and Cancel or a
 * successful save sets it back to null.
 */
import { Pencil } from 'lucide-react'
import { type FormEvent, useState } from 'react'
import { Button } from '@/components/ui/Button'
import { Field } from '@/components/ui/Field'
import { Input } from '@/components/ui/Input'
import { useSaveReviewTarget } from '@/hooks/home/useDashboardData'
import { HintTooltip } from '../kit/notes'

interface ReviewTargetEditorProps {
  hours: number
  editable: boolean
}

/**
 * Digits alone pass the pattern, so "", "-3" and "1.5" fail there; "0" and "169" pass it but fail
 * the range.
 */
const isTarget = (text: string) => /^\d+$/.test(text.trim()) && Number(text) >= 1 && Number(text) <= 168

/** Within how many hours the coach wants to review check-ins. Give it the hours as its key: a new target closes it. */
export function ReviewTargetEditor({ hours, editable }: ReviewTargetEditorProps) {
  // Kept as text, not a number, so that a half-typed or emptied field can be held. An empty string
  // still means open, hence the comparison with null below.
  const [text, setText] = useState<string | null>(null)
  const save = useSaveReviewTarget()

  if (text === null) {
    return (
      <span className="inline-flex items-center gap-1">
        target {hours} h
        {editable && (
          <HintTooltip label="Change your review target">
            <Button
              variant="ghost"
              size="icon-sm"
              aria-label="Change your review target"
              onClick={() => setText(String(hours))}
              className="-my-1.5"
            >
              <Pencil className="size-3.5" />
            </Button>
          </HintTooltip>
        )}
      </span>
    )
  }

  const isValid = isTarget(text)
  const handleSubmit = (event: FormEvent) => {
    event.preventDefault()
    // Checked here as well as on the button, so an invalid or second submit sends nothing. A
    // failed save leaves the form open with its text.
    if (isValid && !save.isPending) save.mutate(Number(text), { onSuccess: () => setText(null) })
  }
  return (
    <form onSubmit={handleSubmit} noValidate>
      <Field label="Review target in hours" hideLabel error={!isValid && 'Whole hours from 1 to 168.'}>
        {(field) => (
          <span className="flex flex-wrap items-center gap-1.5">
            Your target
            <Input
              {...field}
              type="number"
              min={1}
              max={168}
              step={1}
              autoFocus
              value={text}
              onChange={(event) => setText(event.target.value)}
              className="h-8 w-18"
            />
            h
            <Button type="submit" size="sm" disabled={!isValid || save.isPending}>
              Save
            </Button>
            <Button variant="ghost" size="sm" onClick={() => setText(null)}>
              Cancel
            </Button>
          </span>
        )}
      </Field>
    </form>
  )
}
