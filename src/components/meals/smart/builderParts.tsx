/*
 * Supplies the titled section and the on/off chip from which builder screens are put together. The
 * chip holds no state: its caller passes `pressed` and handles the click through the ordinary
 * button attributes.
 */
import type { ComponentProps, ReactNode } from 'react'
import { CHOSEN_CLASS } from '@/components/ui/tones'
import { cn } from '@/lib/base/classes'

interface BuilderSectionProps {
  title: ReactNode
  note?: ReactNode
  children?: ReactNode
}

/**
 * The line and space above belong to a section that follows another; as the first child of its
 * parent, a section drops both.
 */
export const BuilderSection = ({ title, note, children }: BuilderSectionProps) => (
  <section className="flex flex-col gap-2.5 border-border border-t pt-4 first:border-t-0 first:pt-0">
    <div>
      <h3 className="font-semibold text-heading">{title}</h3>
      {note && <p className="text-muted-foreground text-xs">{note}</p>}
    </div>
    {children}
  </section>
)

/** One of several choices that can be on at the same time. */
export const ToggleChip = ({ pressed, className, ...props }: ComponentProps<'button'> & { pressed: boolean }) => (
  <button
    type="button"
    aria-pressed={pressed}
    className={cn(
      'inline-flex h-8 items-center rounded-full border px-3 font-medium text-dense transition-colors touch:h-11 phone:text-roomy',
      pressed ? CHOSEN_CLASS : 'border-border bg-card hover:bg-accent/60',
      className,
    )}
    {...props}
  />
)
