/*
 * Shows an icon button whose popover holds whatever form the caller renders. Opening goes straight
 * to the dialog state, while a close that the popover itself requests passes through `leave`
 * first. The form gets the plain `close` function, so it can shut the popover without that
 * question, for example once it has stored its input.
 */
import type { ReactNode } from 'react'
import { Button } from '@/components/ui/Button'
import { Popover, PopoverContent, PopoverTrigger } from '@/components/ui/Popover'
import { Hint } from '@/components/ui/Tooltip'
import { LeaveScopes, useLeaveScope } from '@/hooks/leavePage'
import { useDialog } from '@/hooks/useDialog'

interface QuickPopoverProps {
  /** Of the button, which shows the icon alone. */
  label: string
  icon: ReactNode
  title: string
  children: (close: () => void) => ReactNode
}

/** A small form at its button. Closing it asks about what was typed, as a dialog does. */
export function QuickPopover({ label, icon, title, children }: QuickPopoverProps) {
  const popover = useDialog()
  // `scopes` must wrap the children below, as it ties their unsaved input to this `leave`.
  const { scopes, leave } = useLeaveScope()
  return (
    <Popover open={popover.props.open} onOpenChange={(open) => (open ? popover.show() : leave(popover.close))}>
      <Hint text={label}>
        <PopoverTrigger asChild>
          <Button variant="ghost" size="icon-sm" aria-label={label} className="text-muted-foreground">
            {icon}
          </Button>
        </PopoverTrigger>
      </Hint>
      <PopoverContent align="end" aria-label={title} className="flex flex-col gap-3">
        <p className="wrap-anywhere font-semibold text-heading">{title}</p>
        <LeaveScopes value={scopes}>{children(popover.close)}</LeaveScopes>
      </PopoverContent>
    </Popover>
  )
}
