import { useState } from 'react'
import { InlineRenameInput } from '@/components/ui/InlineRenameInput'
import { cn } from '@/lib/base/classes'

interface InlineTextProps {
  value: string
  /** Names the field while it is edited. */
  label: string
  /** Shown in place of an empty text. */
  empty: string
  hint?: string
  placeholder?: string
  optional?: boolean
  maxLength?: number
  onSave: (text: string, seen: string) => void
  /** The look of the text, whether it is read or edited. */
  className?: string
  /** The look of the words that stand for an empty text. */
  emptyClassName?: string
}

/** A text of the form that a click makes editable in its place. */
export function InlineText({
  value,
  label,
  empty,
  hint,
  onSave,
  className,
  emptyClassName,
  ...field
}: InlineTextProps) {
  const [isEditing, setEditing] = useState(false)
  if (isEditing) {
    return (
      <InlineRenameInput
        {...field}
        value={value}
        label={label}
        className={cn('h-auto min-h-8 px-2 py-1 touch:min-h-11', className)}
        onCommit={(text, seen) => {
          setEditing(false)
          onSave(text, seen)
        }}
        onCancel={() => setEditing(false)}
      />
    )
  }
  return (
    <button
      type="button"
      title={hint}
      onClick={() => setEditing(true)}
      className={cn(
        'wrap-anywhere -mx-1.5 block max-w-full rounded-control px-1.5 text-left transition-colors hover:bg-accent/60 touch:min-h-11',
        className,
        !value && 'font-normal text-dense text-muted-foreground italic',
        !value && emptyClassName,
      )}
    >
      {value || empty}
    </button>
  )
}
