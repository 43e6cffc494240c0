/*
 * Edits one of the plan's longer texts in a bottom sheet on the phone. The sheet works on its own
 * copy of the text, taken from the value on opening, and hands it back through onChange on
 * closing, so the parent hears nothing while the coach types.
 */
import { useEffect, useRef, useState } from 'react'
import { Button } from '@/components/ui/Button'
import { BottomSheet } from '@/components/ui/phone/BottomSheet'
import { Textarea } from '@/components/ui/Textarea'
import type { DialogProps } from '@/hooks/useDialog'

const TEXTS = {
  description: {
    title: 'Description',
    subtitle: 'A line about this plan',
    placeholder: 'Brief description...',
  },
  notes: {
    title: 'General notes',
    subtitle: 'Shown to the client with the plan',
    placeholder: 'Overall notes for the client about this supplement protocol...',
  },
}
export type SupplementPlanText = keyof typeof TEXTS

interface SupplementTextSheetProps extends DialogProps {
  field: SupplementPlanText
  value: string
  onChange: (text: string) => void
}

/** The sheet must have begun to slide in before a phone gives the field its keyboard. */
const FOCUS_AFTER_MS = 60

/** One longer text. However the sheet is closed, what was typed is taken over. */
export function SupplementTextSheet(props: SupplementTextSheetProps) {
  const { open, onOpenChange, value, onChange } = props
  const { title, subtitle, placeholder } = TEXTS[props.field]
  const [text, setText] = useState(value)
  const [wasOpen, setWasOpen] = useState(open)
  const field = useRef<HTMLTextAreaElement>(null)
  // Compared while rendering, so the sheet opens with the current value instead of the text left
  // from last time. A value that changes while it is open doesn't overwrite the typing.
  if (open !== wasOpen) {
    setWasOpen(open)
    if (open) setText(value)
  }
  useEffect(() => {
    if (!open) return
    const timer = setTimeout(() => field.current?.focus(), FOCUS_AFTER_MS)
    // Closing within the 60 ms cancels the focus.
    return () => clearTimeout(timer)
  }, [open])

  function close() {
    // Spaces at either end don't count as a change: "Plan " against "Plan" reports nothing. A real
    // change is passed on untrimmed.
    if (text.trim() !== value.trim()) onChange(text)
    onOpenChange(false)
  }

  return (
    <BottomSheet
      open={open}
      onOpenChange={close}
      data-testid="supplement-text-sheet"
      title={title}
      subtitle={subtitle}
      footer={
        <Button className="w-full" data-testid="supplement-text-done" onClick={close}>
          Done
        </Button>
      }
    >
      <div className="px-2 pt-1">
        <Textarea
          ref={field}
          rows={4}
          aria-label={title}
          data-testid="supplement-text-input"
          placeholder={placeholder}
          value={text}
          onChange={(event) => setText(event.target.value)}
        />
      </div>
    </BottomSheet>
  )
}
