/*
 * A text field for weekly cardio minutes that keeps what is typed apart from what is reported.
 */
import { useState } from 'react'
import { Input } from '@/components/ui/Input'
import { formatMinMax, parseMinutesRange } from '@/lib/goals/targetTexts'
import type { CardioTarget } from '@/lib/training-log/statistics'

interface CardioMinutesInputProps {
  value: CardioTarget
  /** Only what can be read is reported; until then the last valid minutes stay. */
  onChange: (min: number | null, max: number | null) => void
}

/** Minutes a week, "90" or "90-110". */
export function CardioMinutesInput({ value, onChange }: CardioMinutesInputProps) {
  // Read from value once, on mount; later changes of the prop do not reach the field, so typing is
  // never overwritten.
  const [text, setText] = useState(() => formatMinMax(value.minutes_per_week, value.minutes_max_per_week))
  return (
    <Input
      aria-label="Cardio minutes a week"
      aria-invalid={parseMinutesRange(text) === null || undefined}
      autoComplete="off"
      className="h-8 text-dense"
      value={text}
      placeholder="Min/week, 90 or 90-110"
      onChange={(event) => {
        setText(event.target.value)
        const minutes = parseMinutesRange(event.target.value)
        // Tests the parsed object, not its numbers: "90-110" reports 90 and 110, and a null bound
        // is still passed on.
        if (minutes) onChange(minutes.min, minutes.max)
      }}
    />
  )
}
