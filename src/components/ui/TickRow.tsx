import type { ReactNode } from 'react'
import { Checkbox } from '@/components/ui/Checkbox'
import { cn } from '@/lib/base/classes'

/** A choice that is ticked, with a hit area as wide as its words. */
export function TickRow({
  checked,
  onToggle,
  disabled = false,
  testId,
  children,
}: {
  checked: boolean
  onToggle: () => void
  disabled?: boolean
  testId?: string
  children: ReactNode
}) {
  return (
    // biome-ignore lint/a11y/noLabelWithoutControl: the check box inside
    <label
      className={cn(
        'flex min-h-7 cursor-pointer items-center gap-2 text-dense touch:min-h-11 phone:text-roomy',
        disabled && 'cursor-not-allowed opacity-50',
      )}
    >
      <Checkbox data-testid={testId} checked={checked} disabled={disabled} onCheckedChange={onToggle} />
      <span className="min-w-0 leading-tight">{children}</span>
    </label>
  )
}
