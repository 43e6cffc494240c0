import { type ReactNode, useMemo } from 'react'
import { Popover, PopoverAnchor, PopoverContent } from '@/components/ui/Popover'
import { BottomSheet } from '@/components/ui/phone/BottomSheet'
import { LeaveScopes, useLeaveScope } from '@/hooks/editing/leavePage'
import { useHeldLayout, usePhoneLayout } from '@/hooks/layout'
import type { DialogProps } from '@/hooks/useDialog'

/** The button that opened a small form, and where it stood then. */
export interface Opener {
  button: HTMLElement
  place: DOMRect
}

export const openerOf = (button: HTMLElement): Opener => ({ button, place: button.getBoundingClientRect() })

interface QuickFormProps extends DialogProps {
  title: string
  /** None on a phone. */
  opener: Opener | undefined
  children: ReactNode
}

/**
 * A small form for a row: a popover at its button, or a phone's sheet. It stands outside the list, so that the row may
 * be scrolled or filtered away meanwhile, and asks before it closes with input.
 */
export function QuickForm({ title, opener, children, ...dialog }: QuickFormProps) {
  const isPhone = usePhoneLayout()
  useHeldLayout(dialog.open)
  const { scopes, leave } = useLeaveScope()
  const anchor = useMemo(() => ({ current: { getBoundingClientRect: () => opener?.place ?? new DOMRect() } }), [opener])

  if (isPhone) {
    return (
      <BottomSheet {...dialog} title={title}>
        <div className="flex flex-col gap-3 px-2">{children}</div>
      </BottomSheet>
    )
  }
  return (
    <Popover open={dialog.open} onOpenChange={() => leave(() => dialog.onOpenChange(false))}>
      <PopoverAnchor virtualRef={anchor} />
      <PopoverContent
        align="end"
        aria-label={title}
        className="flex flex-col gap-3"
        onCloseAutoFocus={(event) => {
          if (event.defaultPrevented) return
          event.preventDefault()
          opener?.button.focus({ preventScroll: true })
        }}
      >
        <p className="wrap-anywhere font-semibold text-heading">{title}</p>
        <LeaveScopes value={scopes}>{children}</LeaveScopes>
      </PopoverContent>
    </Popover>
  )
}
