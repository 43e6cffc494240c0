import type { ReactElement, ReactNode } from 'react'
import { UnsavedChangesGuard } from '@/components/ui/editing/UnsavedChangesGuard'
import { Input } from '@/components/ui/Input'
import { Popover, PopoverContent, PopoverTrigger } from '@/components/ui/Popover'
import { useInlineEdit } from '@/hooks/client/useInlineEdit'
import { valueButton } from './InfoParts'

interface InlineTextEditProps {
  value: string | null
  /** Names the field. */
  label: string
  placeholder: string
  type?: 'text' | 'email' | 'tel'
  /** Refuses an empty text; without it, emptying the field clears the value. */
  onRefused?: () => void
  /** Gets the trimmed text and what stood there before, or null for none. */
  onSave: (text: string | null, seen: string | null) => Promise<unknown>
  disabled?: boolean
  /** Opens the field in place of the value itself. */
  trigger?: ReactElement
  /** Under the field. */
  children?: ReactNode
}

/** A text that is changed in a small field above the page. */
export function InlineTextEdit({ value, label, type = 'text', ...props }: InlineTextEditProps) {
  const { placeholder, onRefused, onSave, disabled, trigger = valueButton(label, value), children } = props
  const edit = useInlineEdit(value ?? '', (draft, seen) => {
    const text = draft.trim()
    if (text === seen.trim()) return
    if (text === '' && onRefused) return void onRefused()
    return onSave(text || null, seen || null)
  })

  return (
    <Popover {...edit.popover}>
      <UnsavedChangesGuard when={edit.isUnsaved} />
      <PopoverTrigger asChild disabled={disabled}>
        {trigger}
      </PopoverTrigger>
      <PopoverContent align="start" onEscapeKeyDown={edit.giveUp} className="flex flex-col gap-2 p-2">
        <Input
          data-autofocus
          type={type}
          aria-label={label}
          value={edit.draft}
          placeholder={placeholder}
          onChange={(event) => edit.setDraft(event.target.value)}
          onKeyDown={(event) => event.key === 'Enter' && edit.commit()}
          onBlur={edit.commit}
        />
        {children}
      </PopoverContent>
    </Popover>
  )
}
