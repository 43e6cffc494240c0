import { InlineRenameInput } from '@/components/ui/InlineRenameInput'
import { useRenaming } from '@/hooks/editing/useRenaming'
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
  hasLines?: boolean
  /** When what it returns rejects, the field is there again with what was typed. */
  onSave: (text: string, seen: string) => unknown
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
  const editing = useRenaming((_, text, seen) => onSave(text, seen))
  if (editing.id) {
    return (
      <InlineRenameInput
        {...field}
        {...editing.field}
        value={value}
        label={label}
        className={cn('h-auto min-h-8 px-2 py-1 touch:min-h-11', className)}
      />
    )
  }
  return (
    <button
      type="button"
      title={hint}
      onClick={() => editing.start(label)}
      className={cn(
        'wrap-anywhere -mx-1.5 block max-w-full whitespace-pre-line rounded-control px-1.5 text-left transition-colors hover:bg-accent/60 touch:min-h-11',
        className,
        !value && 'font-normal text-dense text-muted-foreground italic',
        !value && emptyClassName,
      )}
    >
      {value || empty}
    </button>
  )
}
