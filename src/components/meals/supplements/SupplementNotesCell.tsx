import { useLayoutEffect, useRef, useState } from 'react'
import { Textarea } from '@/components/ui/Textarea'
import { cn } from '@/lib/base/classes'
import { QUIET_FIELD_CLASS, type SupplementFieldProps } from './SupplementTable'

/** Notes take one line of the table, and all the lines they need while they are written. */
export function SupplementNotesCell({ label, value, onChange, disabled }: SupplementFieldProps) {
  const field = useRef<HTMLTextAreaElement>(null)
  const [isOpen, setIsOpen] = useState(false)

  // biome-ignore lint/correctness/useExhaustiveDependencies: every letter may add a line
  useLayoutEffect(() => {
    const { current } = field
    if (!current) return
    current.style.height = ''
    if (isOpen) current.style.height = `${current.scrollHeight + 2}px`
  }, [isOpen, value])

  return (
    <Textarea
      ref={field}
      aria-label={label}
      rows={1}
      placeholder="—"
      title={isOpen ? undefined : value || undefined}
      value={value}
      disabled={disabled}
      onChange={(event) => onChange(event.target.value)}
      onFocus={() => setIsOpen(true)}
      onBlur={(event) => {
        setIsOpen(false)
        event.currentTarget.scrollTop = 0
      }}
      className={cn(
        QUIET_FIELD_CLASS,
        'block h-9 min-h-9 resize-none overflow-hidden py-1.75 touch:h-11 touch:min-h-11 touch:py-2.5',
        !isOpen && 'whitespace-pre',
      )}
    />
  )
}
