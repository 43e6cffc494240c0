/*
 * Shows one note in a text area with a label and a close button. Typed text passes through
 * `useBufferedInput` on its way to `onChange`, and closing only calls `onClose`, so the note's
 * text isn't cleared by it.
 */
import { X } from 'lucide-react'
import { useId } from 'react'
import { Label } from '@/components/ui/Label'
import { Textarea } from '@/components/ui/Textarea'
import { useBufferedInput } from '@/hooks/editing/useBufferedInput'

interface NotesFieldProps {
  label: string
  placeholder: string
  /**
   * Undefined counts as an empty note, which keeps the text area controlled from the first render.
   */
  value: string | undefined
  onChange: (notes: string) => void
  onClose: () => void
}

/** A note that the client reads under a meal or an option. */
export function NotesField({ label, placeholder, value = '', onChange, onClose }: NotesFieldProps) {
  // A meal's note and an option's can be open together, so each label needs an id of its own to
  // point to.
  const id = useId()
  // `text` is what the field shows, and `type` takes each keystroke; the hook stands between them
  // and `onChange`.
  const [text, type] = useBufferedInput(value, onChange)
  return (
    <div className="mx-3 mb-2 rounded-control bg-muted/50 p-2">
      <div className="mb-1 flex items-center justify-between gap-2">
        <Label htmlFor={id} className="wrap-anywhere text-caption text-muted-foreground">
          {label}
        </Label>
        <button
          type="button"
          aria-label="Close notes"
          onClick={onClose}
          className="finger-margin relative flex size-6 shrink-0 items-center justify-center rounded-control text-muted-foreground hover:bg-accent"
        >
          <X className="size-3.5" />
        </button>
      </div>
      <Textarea
        id={id}
        rows={2}
        placeholder={placeholder}
        value={text}
        onChange={(event) => type(event.target.value)}
        grows
        className="max-h-60 min-h-14 text-dense"
      />
    </div>
  )
}
