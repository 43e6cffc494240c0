import { InlineRenameInput } from '@/components/ui/InlineRenameInput'
import { cn } from '@/lib/base/classes'
import type { FormItemProps } from './formActions'

interface FormNameProps extends Pick<FormItemProps, 'form' | 'onRename'> {
  isRenaming: boolean
  onRenamed: () => void
  className?: string
}

/** The name in a card or row, or the field to change it. */
export const FormName = ({ form, onRename, isRenaming, onRenamed, className }: FormNameProps) =>
  isRenaming ? (
    <InlineRenameInput
      value={form.name}
      placeholder="Form name"
      className="h-9 touch:h-11 text-sm"
      onCommit={(name) => {
        onRenamed()
        onRename(form, name)
      }}
      onCancel={onRenamed}
    />
  ) : (
    // The click reaches the card or row, which opens; the button brings the keyboard.
    <button type="button" className={cn('wrap-anywhere block rounded-sm text-left', className)}>
      {form.name}
    </button>
  )
