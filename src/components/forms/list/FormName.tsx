import { InlineRenameInput } from '@/components/ui/InlineRenameInput'
import type { useRenaming } from '@/hooks/editing/useRenaming'
import { cn } from '@/lib/base/classes'
import type { Form } from '@/lib/forms/records'

interface FormNameProps {
  form: Form
  renaming: ReturnType<typeof useRenaming>
  className?: string
}

/** The name in a card or row, or the field to change it. */
export const FormName = ({ form, renaming, className }: FormNameProps) =>
  renaming.id ? (
    <InlineRenameInput
      value={form.name}
      {...renaming.field}
      placeholder="Form name"
      className="h-9 touch:h-11 text-sm"
    />
  ) : (
    // The click reaches the card or row, which opens; the button brings the keyboard.
    <button type="button" className={cn('wrap-anywhere block rounded-sm text-left', className)}>
      {form.name}
    </button>
  )
