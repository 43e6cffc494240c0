/*
 * The building blocks for one client field: a value button and a labelled cell for the desk, a
 * full-width row for the phone. The two buttons serve as triggers that an editor or sheet opens
 * from. `valueButton` is called as a plain function, so callers get a ready button element to hand
 * on as a trigger.
 */
import { ChevronRight } from 'lucide-react'
import type { ComponentProps, ReactNode } from 'react'
import { MobileListIcon } from '@/components/ui/phone/MobileList'
import { cn } from '@/lib/base/classes'

/** A value on the desk that opens its editor. */
export const valueButton = (label: string, value: string | null) => (
  <button
    type="button"
    title={value ?? undefined}
    aria-label={`${label}: ${value || 'Not set'}`}
    className="wrap-anywhere -mx-1 rounded-[4px] px-1 text-left text-dense hover:bg-accent disabled:pointer-events-none touch:min-h-9"
  >
    {value || <span className="text-muted-foreground italic">Not set</span>}
  </button>
)

/** One field on the desk. */
export function InfoCell({ icon, label, children }: { icon: ReactNode; label: string; children: ReactNode }) {
  return (
    <div className="flex min-w-0 items-start gap-2.5">
      <span className="mt-0.5 text-muted-foreground [&_svg]:size-4">{icon}</span>
      <div className="min-w-0 flex-1">
        <div className="text-caption text-muted-foreground uppercase tracking-[0.06em]">{label}</div>
        {children}
      </div>
    </div>
  )
}

/**
 * The button's own `value` attribute is left out, since `value` here is any node to be shown.
 */
interface InfoRowButtonProps extends Omit<ComponentProps<'button'>, 'value'> {
  icon: ReactNode
  label: string
  value: ReactNode
  /**
   * Set by the caller, as the row cannot tell a "Not set" text from a real value.
   */
  empty?: boolean
}

/** One field on a phone. */
export function InfoRowButton({ icon, label, value, empty = false, className, ...props }: InfoRowButtonProps) {
  // The remaining props must reach the button: a popover trigger with `asChild` passes its click
  // handler and aria attributes this way.
  return (
    <button
      type="button"
      className={cn(
        'flex min-h-13 w-full items-center gap-3 py-1.5 text-left active:bg-accent/60 disabled:pointer-events-none disabled:opacity-50',
        className,
      )}
      {...props}
    >
      <MobileListIcon>{icon}</MobileListIcon>
      <span className="min-w-0 flex-1">
        <span className="block text-muted-foreground text-xs leading-4">{label}</span>
        <span className={cn('wrap-anywhere block text-roomy leading-5', empty && 'text-muted-foreground italic')}>
          {value}
        </span>
      </span>
      <ChevronRight aria-hidden="true" className="size-4 shrink-0 text-muted-foreground" />
    </button>
  )
}
